import type { Locale } from '../../src/app/core/records/common';
import { stamp } from '../city/dates';
import { list, word } from '../city/save';
import { locales, said } from '../city/words';
import { invalid, refuse, routes, signedIn } from './context';
import { paged } from './resource';
import { runsShop } from './rights';

const text = (value: unknown): string => {
  const found = word(value);
  if (!found.trim()) throw refuse(422, invalid);
  return found;
};

/** No machine translates here; the answer says for whom it would. */
const translated = (source: string, to: Locale) => `[${to}] ${source}`;

/** What the owners' list calls an event that the app reports under another name. */
const categories: Record<string, string> = {
  order_purchase: 'delivery_purchase',
  question_purchase: 'question_purchase',
  call_purchase: 'call_purchase',
};

const brief = (value: unknown) => word(value).replace(/\s+/g, ' ').slice(0, 300);

/** What the app and its people tell the operator, and ask of the translator. */
export const messages = routes({
  'GET /app-infos/tovelo': () => ({ version: '1.0.0', is_app_review: false }),

  'POST /bug-reports': ({ body }) => {
    console.warn('bug report:', brief(body['category']), brief(body['description']));
    return {};
  },
  'POST /client-errors': ({ body }) => {
    console.warn('client error:', brief(body['code']), brief(body['message']));
    return {};
  },

  'POST /translate': ({ body, locale }) => ({ translated_text: translated(text(body['source_text']), locale) }),
  'POST /translate/shop-comments/:id': ({ body, city, locale, params }) => {
    const review = city.reviews.get(params['id']);
    return { translated_text: review?.translations[locale] ?? translated(text(body['source_text']), locale) };
  },
  'POST /translate-multi': ({ body }) => {
    const others = locales.filter((to) => to !== 'ko');
    return Object.fromEntries(
      list(body['sources'])
        .filter(({ column }) => word(column))
        .map(({ column, text: source }) => [
          word(column),
          Object.fromEntries(others.map((to) => [to, translated(text(source), to)])),
        ]),
    );
  },

  'POST /app-events': ({ body, book, city, now, request, user }) => {
    const category = categories[word(body['category'])];
    const shop = city.shops.get(word(body['shop_id']));
    if (!category || !shop) throw refuse(422, invalid);
    book.events.add({
      category,
      shop_id: shop.id,
      user_id: user?.id ?? null,
      device_token: user ? '' : word(request.headers['device']).slice(0, 500),
      created_at: stamp(now),
    });
    return {};
  },
  'GET /app-events': (ask) => {
    const user = signedIn(ask);
    const { city, book, query, locale } = ask;
    const { filter_category: category, filter_user_id: userId, search_text = '' } = query;
    const rows = book.events
      .all()
      .filter((event) => runsShop(city.shops.get(event.shop_id), user))
      .filter((event) => (!category || event.category === category) && (!userId || String(event.user_id) === userId))
      .map((event) => ({
        ...event,
        shop_name: said(city.shops.get(event.shop_id)!, 'name', locale),
        user_name: city.people.get(event.user_id)?.name ?? '',
        user_is_coupon: !!event.user_id && book.settings.get(event.user_id)?.is_coupon !== false,
      }))
      .filter((row) => `${row.shop_name} ${row.user_name}`.toLowerCase().includes(search_text.trim().toLowerCase()));
    return paged(rows.reverse(), query);
  },

  'GET /contact/index': ({ city, locale }) => ({
    app_contacts: [
      { name: 'hello@tovelo.test', sub_name: '이메일', type: 'mailto', value: 'hello@tovelo.test' },
      { name: '+84 90 511 2207', sub_name: '전화', type: 'tel', value: '84905112207' },
    ],
    often_notices: city.notices
      .of('user')
      .map(({ id, title, created_at }) => ({ id, title: title[locale], created_at })),
  }),
  'POST /contacts': (ask) => {
    signedIn(ask);
    text(ask.body['description']);
    return {};
  },
});
