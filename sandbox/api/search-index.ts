import type { FastifyInstance } from 'fastify';

import type { Locale } from '../../src/app/core/records/common';
import type { City } from '../city/city';
import { likeliest, likeness } from '../city/likeness';
import { shopsAround } from '../city/lists';
import { discountOf, isOnMenu } from '../city/product-view';
import type { Shop, Translated } from '../city/records';
import { record, word } from '../city/save';
import { locales, said } from '../city/words';
import { refuse, routes, type RequestContext } from './context';
import { tagsOf } from './home';
import { askedShop } from './shops';

const token = 'index-reader';

const perLanguage = <T>(value: (locale: Locale) => T) =>
  Object.fromEntries(locales.map((locale) => [locale, value(locale)]));

/** Where and how an app may ask the search index by itself; `about` narrows what it looks through. */
function setup({ request }: RequestContext, kind: keyof typeof indexes, about: object) {
  const query = `"about":${JSON.stringify(about)},"query":{"match":{"word":":text"}}`;
  return {
    search_url: `${request.protocol}://${request.host}/sandbox/search-index/:index/_search`,
    search_query: `{"index":":index","min_score"::min_score,${query}}`,
    search_token: token,
    locale_min_score: perLanguage(() => 0.5),
    indexes: perLanguage((locale) => `${kind}_${locale}`),
  };
}

const place = ({ body }: RequestContext) => ({ lat: Number(body['lat']) || 0, lng: Number(body['lng']) || 0 });

export const indexSetups = routes({
  'POST /elastic-search/autocomplete': (context) => setup(context, 'words', place(context)),
  'POST /elastic-search/autocomplete/shops': (context) => setup(context, 'shops', place(context)),
  'POST /elastic-search/autocomplete/shops/:id/products': (context) =>
    setup(context, 'dishes', { shop: askedShop(context).id }),
});

interface Entry {
  /** The entry's word in a language. */
  said: (locale: Locale) => string;
  /** 1 a word, 2 a shop. */
  type?: 1 | 2;
  shop_id?: number;
  thumb_url?: string;
  price?: number;
  currency?: string;
}

const named = <T extends Translated>(row: T) => ({ said: (locale: Locale) => said(row, 'name', locale) });

const tagsEntries = (shop: Shop): Entry[] =>
  tagsOf(shop.tags).map((_, i) => ({ type: 1, said: (locale) => tagsOf(said(shop, 'tags', locale))[i] ?? '' }));

const shopEntry = (shop: Shop): Entry => ({ ...named(shop), type: 2, shop_id: shop.id, thumb_url: shop.thumb_url });

interface About {
  lat: number;
  lng: number;
  shop: number;
}

const around = (city: City, about: About): Shop[] =>
  about.lat ? shopsAround(city, { ...about, now: new Date() }) : city.shops.all();

/** What each index looks through; of what answers equally well, the first comes first. */
const indexes = {
  shops: (city: City, about: About): Entry[] => {
    const shops = around(city, about);
    return [...shops.flatMap(tagsEntries), ...shops.map(shopEntry)];
  },
  words: (city: City, about: About): Entry[] => {
    const dishes = around(city, about).flatMap(({ id }) => city.products.of(id));
    const once = new Map(dishes.filter((dish) => isOnMenu(city, dish)).map((dish) => [dish.name, dish]));
    return [
      ...city.menuKinds.all().map((kind): Entry => ({ ...named(kind), type: 1 })),
      ...indexes.shops(city, about),
      ...[...once.values()].map((dish): Entry => ({ ...named(dish), type: 1 })),
    ];
  },
  dishes: (city: City, { shop: id }: About): Entry[] => {
    const shop = city.shops.get(id);
    if (!shop) return [];
    return city.products
      .of(id)
      .filter((dish) => isOnMenu(city, dish))
      .map((dish) => {
        const { thumb_url, price, currency } = dish;
        return { ...named(dish), thumb_url, price: discountOf(shop, dish).discount_price ?? price, currency };
      });
  },
};

/** Languages that share letters: who types "pho" may read English or Vietnamese, and a word in Han letters be of either kind. */
const beside: Partial<Record<Locale, Locale>> = { en: 'vi', vi: 'en', ja: 'zh', zh: 'ja' };

function hits(entries: Entry[], typed: string, locale: Locale, minScore: number) {
  const like = likeness(typed);
  const languages = [locale, beside[locale] ?? locale];
  const answers = entries.map((entry) => {
    const words = languages.map((one) => ({ word: entry.said(one), like: like(entry.said(one)) }));
    return { entry, ...words.reduce((best, one) => (one.like > best.like ? one : best)) };
  });
  const found = likeliest(answers, (one) => one.like).filter((one) => one.like >= minScore);
  const once = new Map(found.reverse().map(({ row }) => [row.word.toLowerCase(), row]));
  return [...once.values()]
    .reverse()
    .slice(0, 10)
    .map(({ entry: { said: _, ...hit }, word: text }) => ({ word: text, ...hit }));
}

/** The index is no part of the backend: it knows nobody and reads only its key. */
export function searchIndex(app: FastifyInstance, city: City): void {
  app.post<{ Params: { index: string } }>('/sandbox/search-index/:index/_search', ({ params, headers, body }) => {
    if (headers.authorization !== `ApiKey ${token}`) throw refuse(401, '');
    const [kind = '', language] = params.index.split('_');
    const locale = locales.find((one) => one === language);
    if (!locale || !Object.hasOwn(indexes, kind)) throw refuse(404, 'Not found.');
    const { about: given, query, min_score } = record(body);
    const number = (name: keyof About) => Number(record(given)[name]) || 0;
    const about = { lat: number('lat'), lng: number('lng'), shop: number('shop') };
    const entries = indexes[kind as keyof typeof indexes](city, about);
    const found = hits(entries, word(record(record(query)['match'])['word']), locale, Number(min_score) || 0);
    return { hits: { hits: found.map((hit) => ({ _source: hit })) } };
  });
}
