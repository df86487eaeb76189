// @vitest-environment jsdom
import { describe, expect, it } from 'vitest';
import type { TranslationRow } from '../../src/app/core/records/common';
import { createCity } from './city';
import { hasIcon } from './icons';
import { draw } from './pictures';
import { salesNow } from './shop-view';
import { drawMap } from '../map/draw';
import { locales } from './words';

/**
 * Shared by the tests below that only read; the one about opening hours makes its own.
 */
const city = createCity();

/** Every text under a `…_url` or `url` field that leads to a drawing. */
function pictures(value: unknown, found = new Set<string>()): Set<string> {
  // Walks through objects and arrays at any depth and gathers into one set, so a picture used
  // twice counts once. What counts is how a text begins, not the name of its field.
  if (typeof value === 'string' && value.startsWith('/pictures/')) found.add(value);
  else if (value && typeof value === 'object') Object.values(value).forEach((inside) => pictures(inside, found));
  return found;
}

/**
 * A drawing is sound when it parses as XML, no id occurs twice, and each reference leads to an id
 * inside it. A browser would leave out a gradient or shape whose reference leads nowhere, without
 * any error.
 */
function check(svg: string): void {
  const parsed = new DOMParser().parseFromString(svg, 'image/svg+xml');
  expect(parsed.querySelector('parsererror')).toBeNull();
  const ids = Array.from(parsed.querySelectorAll('[id]'), (element) => element.id);
  expect(new Set(ids).size).toBe(ids.length);
  // Finds both url(#name) and href="#name", and keeps the name alone.
  const used = [...svg.matchAll(/(?:url\(|href=")#([^)"]+)/g)].map(([, id]) => id);
  expect(used.filter((id) => !ids.includes(id))).toEqual([]);
}

describe('the city', () => {
  it('has a picture for every shop, product, category and person', () => {
    const bare = [...city.shops.all(), ...city.products.all()].filter((one) => !one.thumb_url || !one.files.length);
    expect(bare).toEqual([]);
    // A banner's picture is a function of the language, which the walk through the records
    // wouldn't call. So it is called here for every language.
    const banners = city.banners.all().flatMap((banner) => locales.map((locale) => banner.picture?.(locale)));
    const all = [
      city.shops,
      city.products,
      city.shopCategories,
      city.people,
      city.reviews,
      city.agencies,
      city.promotions,
      city.appProducts,
    ];
    const urls = [...pictures([...all.map((table) => table.all()), banners])];
    // Guards the checks below against passing because hardly any pictures were found.
    expect(urls.length).toBeGreaterThan(300);
    const icons = new Set<string>();
    for (const url of urls) {
      const { pathname, searchParams } = new URL(url, 'http://city');
      // Cuts '/pictures/pizza.webp' down to 'pizza'.
      const name = pathname.slice('/pictures/'.length, -'.webp'.length);
      // A picture may name further icons under 'with', separated by commas. Without it the split
      // gives one empty text, which the filter drops.
      [name, ...(searchParams.get('with') ?? '').split(',')].filter(Boolean).forEach((icon) => icons.add(icon));
    }
    expect([...icons].filter((icon) => !hasIcon(icon))).toEqual([]);
    // Icons are checked for every address, but drawing is done for one in twelve and for all
    // banners.
    for (const url of urls.filter((one, i) => i % 12 === 0 || one.includes('banner'))) {
      const { pathname, searchParams } = new URL(url, 'http://city');
      check(draw(pathname.slice('/pictures/'.length, -'.webp'.length), Object.fromEntries(searchParams)));
    }
  });

  // These values can come from anyone's address line, so each must still give well-formed XML: a
  // number far out of range, a form named like a built-in property, and characters that XML
  // forbids or gives a meaning.
  it.each([
    ['an unknown name', 'no-such-thing', {}],
    ['odd numbers', 'pizza', { plate: '-1e99', form: 'constructor', tone: 'x' }],
    ['markup in a headline', 'pizza', { form: 'banner', title: '<script>&"\u0000\n]]>', below: "'" }],
  ])('draws something sound for %s', (_, name, query) => check(draw(name, query)));

  it('draws its streets anywhere', () => {
    check(drawMap({ lat: 16.0517, lng: 108.245, zoom: 16, width: 400, height: 300 }, 'en'));
    // Near the pole and the date line, where the numbers of a map projection grow large or wrap
    // round.
    check(drawMap({ lat: -89, lng: 179, zoom: 3, width: 40, height: 30 }, 'ko'));
  });

  it('speaks six languages', () => {
    // Pairs each translation row with the text that the record itself has in that column.
    const rows = (owner: { name: string; translations: TranslationRow[] }) =>
      owner.translations.map((row) => ({ own: String(owner[row.column as 'name'] ?? ''), row }));
    // Option sets and options lie inside products and have no table, so they are gathered by hand.
    const options = city.products.all().flatMap((one) => one.option_sets.flatMap((set) => [set, ...set.options]));
    const records = [
      city.shops,
      city.products,
      city.menuCategories,
      city.shopCategories,
      city.menuKinds,
      city.agencies,
      city.vouchers,
    ].flatMap((table) => table.all());
    // A gap is a mismatch either way: a text that some language lacks, or a translation of a text
    // that is empty. A description that is empty everywhere is fine. Korean is skipped, as the
    // comparison is with the record's own text.
    const gaps = [...records, ...options]
      .flatMap(rows)
      .filter(({ own, row }) => locales.some((locale) => locale !== 'ko' && !row[locale] !== !own));
    expect(gaps).toEqual([]);
    // These hold their languages in one object, and here every language must be filled.
    const texts = [...city.notices.all(), ...city.promotions.all()].flatMap(({ title, description }) => [
      title,
      description,
    ]);
    expect(texts.filter((text) => locales.some((locale) => !text[locale]))).toEqual([]);
  });

  it.each(['02:00', '07:30', '12:00', '18:45', '23:10'])('has shops of every kind at %s', (time) => {
    // The offset fixes the hour in Da Nang, whatever timezone the test runs in.
    const now = new Date(`2026-06-10T${time}:00+07:00`);
    // The city is built for the same moment at which its shops are then asked whether they are
    // open.
    const then = createCity(now);
    const shops = then.shops.all().map((shop) => ({ ...shop, ...salesNow(shop, now) }));
    const labels = new Set(shops.map((shop) => shop.is_order_label));
    // Other labels may occur too; these five must.
    expect([...labels]).toEqual(expect.arrayContaining(['주문가능', '포장가능', '예약가능', '영업종료', '오늘휴무']));
    expect(shops.filter((shop) => shop.is_order).length).toBeGreaterThan(20);
    expect(shops.some((shop) => shop.on_pre_order)).toBe(true);
    // The first shop has to take orders at each of these hours, even at two in the morning.
    expect(shops[0]?.is_order).toBe(true);
  });
});
