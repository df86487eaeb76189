import { Pattern } from './pattern';

describe('Pattern', () => {
  const patterns = new Pattern();

  it.each<[string, RegExp, string[], string[]]>([
    ['price', patterns.price(), ['0', '1500000', '-20', '12.5', '12.55'], ['12.555', '1,500', '12.', 'a']],
    ['percent', patterns.percent(), ['0', '7.5', '99.99', '100', '100.00'], ['07', '100.5', '101', '7.']],
    ['number', patterns.number(), ['', '0123'], ['1.5', '-1']],
    ['decimal', patterns.decimal(), ['108.2', 'room 5'], ['none']],
    [
      'url',
      patterns.url(),
      ['https://tovelo.test/a', 'see www.danang.vn', 'http://ab.vn'],
      ['danang.vn', 'http://www', 'https://-a.vn'],
    ],
    [
      'youtube',
      patterns.youtube(),
      [
        'https://www.youtube.com/watch?v=dQw4w9WgXcQ&t=3',
        'https://youtu.be/dQw4w9WgXcQ',
        '//m.youtube.com/embed/dQw4w9WgXcQ',
      ],
      ['https://vimeo.com/123', 'https://youtube.com.evil.test/watch?v=dQw4w9WgXcQ', 'see https://youtu.be/a'],
    ],
    ['telephone of Vietnam', patterns.telephone(84), ['0901234567', '901234567'], ['0201234567', '09012345678']],
    ['telephone by its code as text', patterns.telephone('65'), ['81234567'], ['91234567']],
    ['telephone of an unknown country', patterns.telephone(999), ['123456'], ['12345', '1234567890123456']],
    ['telephone without a country', patterns.telephone(), ['123456789012345'], ['+84901234567']],
  ])('tells a good %s from a bad one', (_what, pattern, good, bad) => {
    expect(good.filter((text) => !pattern.test(text))).toEqual([]);
    expect(bad.filter((text) => pattern.test(text))).toEqual([]);
  });
});
