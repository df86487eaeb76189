import { SearchUtilService } from './search-util-service';

const util = new SearchUtilService();
const indexes = { ko: 'k', vi: 'v', ja: 'j', zh: 'z', th: 't', en: 'e' };

it.each([
  ['국수', true, 'k'],
  ['국ㅅ', false, 'k'],
  ['pho', true, 'e'],
  ['phở', true, 'v'],
  ['phở'.normalize('NFD'), true, 'v'],
  ['café', true, 'v'],
  ['naïve', true, 'e'],
  ['すし', true, 'j'],
  ['面条', true, 'z'],
  ['ก๋วย', true, 't'],
  ['суп', false, 'e'],
  ['суп 1', true, 'e'],
  ['?!', false, 'e'],
  ['', false, 'e'],
])('"%s" is worth a suggestion: %s, in %s', (text, isWorth, index) => {
  expect(util.checkLocale(text)).toBe(isWorth);
  expect(util.getIndex(indexes, text)).toBe(index);
});

it('takes the next language where one has no index', () => {
  expect(util.getIndex({ en: 'e' }, '국수')).toBe('e');
  expect(util.getIndex({}, 'pho')).toBeUndefined();
});

it('puts a typed text into the question as one value, whatever signs it has', () => {
  const setup = {
    search_url: 'https://index/:index/_search',
    search_query: '{"min_score"::min_score,"in":":index","query":{"match":{"word":":TEXT"}}}',
    search_token: '',
    locale_min_score: { en: 0.5 },
    indexes,
  };
  const typed = 'a"}, "b\\ :index $& \n';
  expect(util.questionFor(setup, typed)).toEqual({
    url: 'https://index/e/_search',
    body: { min_score: 0.5, in: 'e', query: { match: { word: typed } } },
  });
});
