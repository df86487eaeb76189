import type { FastifyInstance } from 'fastify';

import type { Locale } from '../../src/app/core/records/common';
import type { City } from '../city/city';
import { filtered, inOrder, rowsAround, shopsAround } from '../city/lists';
import type { Point, Shop } from '../city/records';
import { record, word } from '../city/save';
import { plain } from '../city/streets';
import { locales, said } from '../city/words';
import { tagsOf } from './home';
import { refuse, routes, type Ask } from './context';
import { paged } from './resource';

const easy = (text: string) => plain(text).toLowerCase().trim();

const perLanguage = <T>(value: (locale: Locale) => T) =>
  Object.fromEntries(locales.map((locale) => [locale, value(locale)]));

const token = 'index-reader';

/** Where and how an app may ask the search index by itself. */
function setup({ request, body }: Ask) {
  const near = { lat: Number(body['lat']) || 0, lng: Number(body['lng']) || 0 };
  return {
    search_url: `${request.protocol}://${request.host}/sandbox/search-index/:index/_search`,
    search_query: `{"index":":index","min_score"::min_score,"near":${JSON.stringify(near)},"query":{"match":{"word":":text"}}}`,
    search_token: token,
    locale_min_score: perLanguage(() => 0.5),
    indexes: perLanguage((locale) => `shops_${locale}`),
  };
}

/** Everything by which somebody may look for a shop, in all languages. */
const about = (city: City, shop: Shop): string =>
  easy(
    [
      ...locales.flatMap((locale) => [said(shop, 'name', locale), said(shop, 'tags', locale)]),
      ...city.products.of(shop.id).flatMap((product) => locales.map((locale) => said(product, 'name', locale))),
    ].join(' '),
  );

export const search = routes({
  'POST /elastic-search/autocomplete/shops': setup,

  /** On the map only those that come now. */
  'GET /search/shops': (ask) => {
    const { city, query } = ask;
    const number = (name: 'lat' | 'lng') => Number(query[name] || NaN);
    const asker = {
      ...ask,
      ...(Number.isFinite(number('lat') + number('lng')) && { lat: number('lat'), lng: number('lng') }),
    };
    const ids = (query['filter_shop_ids'] ?? '').split(',').filter(Boolean);
    const text = easy(query['search_text'] ?? '');
    const rows = filtered(rowsAround(city, asker), {
      category: query['filter_category_id'],
      isOrder: query['is_location'] === 'true',
    }).filter(
      ({ id }) =>
        (!ids.length || ids.includes(String(id))) && (!text || about(city, city.shops.get(id)!).includes(text)),
    );
    return paged(inOrder(rows, text || ids.length ? 'sort_num' : 'distance'), query, 30);
  },
});

interface Hit {
  word: string;
  type: 1 | 2;
  shop_id?: number;
  thumb_url?: string;
}

/** Shops by their name, and the words that several of them use for what they sell. */
function hits(city: City, text: string, near: Point, locale: Locale): Hit[] {
  const wanted = easy(text);
  if (!wanted) return [];
  const shops = near.lat ? shopsAround(city, { ...near, locale, now: new Date() }) : city.shops.all();
  const tags = new Set(shops.flatMap((shop) => tagsOf(said(shop, 'tags', locale))));
  return [
    ...[...tags].filter((tag) => easy(tag).includes(wanted)).map((tag): Hit => ({ word: tag, type: 1 })),
    ...shops
      .filter((shop) => locales.some((one) => easy(said(shop, 'name', one)).includes(wanted)))
      .map((shop): Hit => ({ word: said(shop, 'name', locale), type: 2, shop_id: shop.id, thumb_url: shop.thumb_url })),
  ].slice(0, 10);
}

/** The index is no part of the backend: it knows nobody and reads only its key. */
export function searchIndex(app: FastifyInstance, city: City): void {
  app.post<{ Params: { index: string } }>('/sandbox/search-index/:index/_search', ({ params, headers, body }) => {
    if (headers.authorization !== `ApiKey ${token}`) throw refuse(401, '');
    const locale = locales.find((one) => params.index === `shops_${one}`);
    if (!locale) throw refuse(404, 'Not found.');
    const { near, query } = record(body);
    const point = { lat: Number(record(near)['lat']) || 0, lng: Number(record(near)['lng']) || 0 };
    const found = hits(city, word(record(record(query)['match'])['word']), point, locale);
    return { hits: { hits: found.map((hit) => ({ _source: hit })) } };
  });
}
