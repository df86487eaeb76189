import { BoldInMarkupPipe, BoldPrefixPipe } from './bold-prefix';
import { ReplaceHtmlTagsPipe, ReplaceLineBreakPipe, ReplaceSpecialCharPipe } from './plain-text';

it('takes markup out of a preview', () => {
  const pipe = new ReplaceHtmlTagsPipe();
  expect(pipe.transform('<p class="a">Rice &amp; beans</p>')).toBe('Rice   beans');
  expect(pipe.transform('a<br>b&lt;c')).toBe('ab&lt;c');
  expect(pipe.transform('cut <img src="')).toBe('cut ');
  expect(pipe.transform('if a<b then c at <lobby desk>')).toBe('if a<b then c at <lobby desk>');
  expect(pipe.transform(null)).toBe('');
});

it('joins lines', () => {
  expect(new ReplaceLineBreakPipe().transform('Bún\r\nchả\nHà\rNội<br />Phở')).toBe('BúnchảHàNội Phở');
});

it('takes ornaments out of a name', () => {
  const pipe = new ReplaceSpecialCharPipe();
  expect(pipe.transform("Cô Ba's (No. 1)!")).toBe("Cô Ba's (No  1) ");
  expect(pipe.transform('쌀국수🍜맛집★→©1\uFE0F\u20E3 2호')).toBe('쌀국수맛집 2호');
  expect(pipe.transform('日本語 ไทย ₫')).toBe('日本語 ไทย ₫');
  expect(pipe.transform(undefined)).toBeUndefined();
});

it.each([
  ['Pho bo, PHO ga', 'pho', true, '<b>Pho</b> bo, <b>PHO</b> ga'],
  ['C++ cafe', 'c++', false, '<span class="fw-4">C++</span> cafe'],
  ['aaa', 'aa', true, '<b>aa</b>a'],
  ['a <i> & b', '<i>', true, 'a <b>&lt;i&gt;</b> &amp; b'],
  ['Pho bo', '', true, 'Pho bo'],
])('marks in "%s" the term "%s"', (text, term, bold, markup) => {
  expect(new BoldPrefixPipe().transform(text, term, bold)).toBe(markup);
});

it('marks a term in the words of markup, not in its tags', () => {
  const tags = '<span class="span">Spanish</span>, A&amp;B';
  expect(new BoldInMarkupPipe().transform(tags, 'span')).toBe('<span class="span"><b>Span</b>ish</span>, A&amp;B');
  expect(new BoldInMarkupPipe().transform(tags, '')).toBe(tags);
});
