import { expect, it } from 'vitest';

import { likeliest, likeness, surely } from './likeness';

it.each([
  ['bun cha', 'Bún chả Hà Nội'],
  ['buncha', 'Cô Ba Bún Chả'],
  ['hanoi cha bun', 'Bún chả Hà Nội'],
  ['dac biet', 'Bún chả đặc biệt'],
  ['부', '분짜'],
  ['치킨', '양념치킨'],
  ['ぶんちゃ', 'ブンチャー'],
  ['กวยเตียว', 'ก๋วยเตี๋ยว'],
  ['米粉', '河内烤肉米粉'],
])('"%s" finds "%s"', (typed, text) => {
  expect(likeness(typed)(text)).toBeGreaterThanOrEqual(surely);
});

it.each([
  ['pitza', 'Pizza Hawaii'],
  ['bnh mi', 'Bánh mì bơ tỏi'],
  ['sushhi', 'Umi Sushi'],
])('"%s" nearly finds "%s"', (typed, text) => {
  const like = likeness(typed)(text);
  expect(like).toBeGreaterThan(0);
  expect(like).toBeLessThan(surely);
});

it.each([
  ['tea', 'Pepper steak'],
  ['phoo', 'Pasta'],
  ['', 'Phở'],
  ['?!', 'Phở'],
])('"%s" has nothing to do with "%s"', (typed, text) => {
  expect(likeness(typed)(text)).toBe(0);
});

it('offers what is nearly meant only when nothing else is found', () => {
  const rows = ['Pizza', 'Piazza', 'Seafood pizza'];
  const found = (typed: string) => likeliest(rows, likeness(typed)).map(({ row }) => row);
  expect(found('pizza')).toEqual(['Pizza', 'Seafood pizza']);
  expect(found('pizsa')).toEqual(['Pizza', 'Seafood pizza']);
});
