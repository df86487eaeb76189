import type { Locale } from '../../src/app/core/records/common';
import type { City } from '../city/city';
import { distance } from '../city/delivery';
import type { Point } from '../city/records';
import { house, landmarks, middle, nearestHouse, streets, townOf, type Street } from '../city/streets';
import { plain, said } from '../city/words';
import { towns, type Town } from './world';

export interface Place extends Point {
  id: string;
  /** The whole address. */
  description: string;
  /** Its short form. */
  main_text: string;
}

/** An address in Latin letters; only readers of Vietnamese get it with its marks. */
const written = (text: string, locale: Locale) => (locale === 'vi' ? text : plain(text));

/** A place with a name, which stays as it is given; only the address depends on the language. */
const named = (locale: Locale, id: string, name: string, address: string, { lat, lng }: Point): Place => ({
  id,
  description: `${name}, ${written(address, locale)}`,
  main_text: name,
  lat,
  lng,
});

const onStreet = (locale: Locale, id: string, short: string, street: Street, { lat, lng }: Point): Place => ({
  id,
  description: written(`${short}, ${townOf(street)}`, locale),
  main_text: written(short, locale),
  lat,
  lng,
});

const atHouse = (locale: Locale, street: Street, number: number): Place =>
  onStreet(
    locale,
    `house-${streets.indexOf(street)}-${number}`,
    `${number} ${street.name}`,
    street,
    house(street, number),
  );

const inTown = (locale: Locale, town: Town): Place => {
  const name = locale === 'ko' ? town.korean : locale === 'vi' ? town.name : town.english;
  return named(locale, `town-${town.english}`, name, town.country, town);
};

/** Whether a name holds every word; Korean and hurried people leave the blanks out. */
function holds(names: string[], words: string[]): boolean {
  const name = ` ${plain(names.join(' ')).toLowerCase()}`;
  const squeezed = name.replace(/\s/g, '');
  return words.every(
    (word) =>
      name.includes(` ${word}`) || ((word.length > 3 || /\p{sc=Hangul}/u.test(word)) && squeezed.includes(word)),
  );
}

const wordsOf = (text: string) =>
  plain(text)
    .toLowerCase()
    .split(/[\s,]+/)
    .filter(Boolean);

const inSight = 20;

/** Streets with or without a house number, well-known places, shops and far towns, the best name first. */
export function findPlaces(city: City, text: string, near: Point, locale: Locale): Place[] {
  const words = wordsOf(text);
  if (!words.length) return [];
  const streetNames = (street: Street) => [street.name, street.korean, street.quarter, 'Đà Nẵng 다낭'];
  const whole = streets.filter((street) => holds(streetNames(street), words));
  // "12 Bạch Đằng" as well as "박당 12": a word that no street's name explains is the house.
  const numbered = [words[0], words.at(-1)].flatMap((number = '') => {
    const rest = words.filter((word) => word !== number);
    const house = /^\d+$/.test(number) && rest.length ? Number(number) : 0;
    return house
      ? streets
          .filter((street) => house <= street.numbers && holds(streetNames(street), rest))
          .map((street) => atHouse(locale, street, house))
      : [];
  });
  const known = landmarks
    .filter(({ name, english, korean, address }) => holds([name, english, korean, address], words))
    .map((one) => {
      const name = locale === 'vi' ? one.name : locale === 'ko' ? one.korean : one.english;
      return named(locale, `place-${one.english}`, name, one.address, one);
    });
  const shops = city.shops
    .all()
    .filter(
      (shop) =>
        shop.is_display &&
        holds(
          [shop.name, ...shop.translations.map((row) => (row.column === 'name' ? `${row.en} ${row.vi}` : ''))],
          words,
        ),
    )
    .map((shop) => named(locale, `shop-${shop.id}`, said(shop, 'name', locale), shop.address, shop));
  const far = towns.filter(({ name, english, korean }) => holds([name, english, korean], words));
  const found = [
    ...known,
    ...whole.map((street) =>
      onStreet(locale, `street-${streets.indexOf(street)}`, street.name, street, middle(street)),
    ),
    ...(whole.length ? [] : numbered),
    ...shops,
    ...far.map((town) => inTown(locale, town)),
  ];
  const squeezed = words.join('');
  const begins = ({ main_text }: Place) =>
    plain(main_text).toLowerCase().replace(/\s/g, '').startsWith(squeezed) ? 0 : 1;
  return [...new Map(found.map((one) => [one.id, one])).values()]
    .sort((a, b) => begins(a) - begins(b) || distance(a, near) - distance(b, near))
    .slice(0, inSight);
}

/** The nearest house, else the town around a point; nothing out at sea. */
export function placeAt(point: Point, locale: Locale): Place | undefined {
  const near = nearestHouse(point);
  if (near.km < 0.35) return { ...atHouse(locale, near.street, near.number), ...point };
  const [town] = [...towns].sort((a, b) => distance(a, point) - distance(b, point));
  return town && distance(town, point) < 30 ? { ...inTown(locale, town), ...point } : undefined;
}
