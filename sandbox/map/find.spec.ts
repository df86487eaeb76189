import { expect, it } from 'vitest';

import type { Locale } from '../../src/app/core/records/common';
import { createCity } from '../city/city';
import { findPlaces, placeAt } from './find';

const city = createCity();
const home = { lat: 16.0522, lng: 108.2449 };

it.each<[string, Locale, string]>([
  ['12 an thuong 4', 'en', '12 An Thuong 4'],
  ['An Thượng 4', 'vi', 'An Thượng 4'],
  ['안트엉 4 12', 'ko', '12 An Thuong 4'],
  ['2 tháng 9', 'vi', '2 Tháng 9'],
  ['bachdang', 'en', 'Bach Dang'],
  ['용다리', 'ko', '용다리'],
  ['Cau Rong', 'en', 'Dragon Bridge'],
  ['dragon bridge', 'vi', 'Cầu Rồng'],
  ['han market, da nang', 'en', 'Han Market'],
  ['huế', 'vi', 'Huế'],
  ['bún chả cô ba', 'en', 'Bún Chả Cô Ba'],
])('finds "%s" (%s)', (text, locale, first) => {
  expect(findPlaces(city, text, home, locale)[0]?.main_text).toBe(first);
});

it('finds nothing for words that nobody wrote on a sign', () => {
  expect(findPlaces(city, 'qwertz 12', home, 'en')).toEqual([]);
  expect(findPlaces(city, ' , ', home, 'en')).toEqual([]);
});

it('names the house at a point, the town farther out, and nothing at sea', () => {
  const [house] = findPlaces(city, '12 an thuong 4', home, 'en');
  expect(placeAt(house, 'en')?.main_text).toBe('12 An Thuong 4');
  expect(placeAt({ lat: 16.47, lng: 107.58 }, 'en')?.main_text).toBe('Hue');
  expect(placeAt({ lat: 16.0, lng: 110 }, 'en')).toBeUndefined();
});
