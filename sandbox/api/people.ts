import type { Locale } from '../../src/app/core/records/common';
import type { MySettings } from '../../src/app/core/records/user';
import { stamp } from '../city/dates';
import { money } from '../city/money';
import type { Person } from '../city/records';
import { usableVouchers } from './coupons';
import { usualSettings } from './book';
import { invalid, refuse, routes, signedIn, type Ask } from './context';
import { orderView } from './orders';
import { paged } from './resource';

export const isVerified = ({ telephone_verified_at }: Person) => !!telephone_verified_at;

/** How much there still is to order for the next level, in the words of each language. */
const toNext: Record<Locale, (amount: string) => string> = {
  ko: (amount) => `${amount} 더 주문하면 다음 등급이 돼요`,
  en: (amount) => `${amount} to your next level`,
  vi: (amount) => `Còn ${amount} để lên hạng`,
  ja: (amount) => `あと${amount}で次のランクです`,
  zh: (amount) => `再消费${amount}即可升级`,
  th: (amount) => `อีก ${amount} ถึงระดับถัดไป`,
};

/** Member levels, from the amount ordered in a month. */
const levels = [
  { level_text: '1', level_name: '브론즈', from: 0, bonus: 1 },
  { level_text: '2', level_name: '실버', from: 500_000, bonus: 2 },
  { level_text: '3', level_name: '골드', from: 1_500_000, bonus: 3 },
];

const shopsOf = ({ city }: Ask, person: Person) => city.shops.of(person.id).length;

function benefitOf({ book, locale, now }: Ask, person: Person) {
  const month = stamp(now).slice(0, 7);
  const spent = book.orders
    .of(person.id)
    .filter((order) => order.status === 6 && order.created_at?.startsWith(month))
    .reduce((sum, order) => sum + (order.grand_total ?? 0), 0);
  const at = Math.max(
    person.level - 1,
    levels.findLastIndex(({ from }) => spent >= from),
  );
  const level = levels[at] ?? levels[0]!;
  const next = levels[at + 1];
  return {
    level_text: level.level_text,
    level_name: level.level_name,
    need_amount_text: next ? toNext[locale](money(Math.max(0, next.from - spent))) : '',
    review_bonus_text: `${level.bonus}%`,
    monthly_order_amount_text: money(spent),
    need_amount_value: next ? Math.min(1, spent / next.from) : 1,
  };
}

/** The person as they and the people they deal with see them; never with a password. */
export function publicUser(ask: Ask, person: Person) {
  const { password: _, provider_id: __, ...shown } = person;
  return { ...shown, has_shop_count: shopsOf(ask, person), files: [], permission_names: [], push_tokens: [] };
}

const unread = ({ book }: Ask, { id }: Person) => book.notifications.of(id).filter(({ read_at }) => !read_at).length;

const self = (ask: Ask): Person => {
  const user = signedIn(ask);
  if (String(user.id) !== ask.params['id']) throw refuse(403, 'This action is unauthorized.');
  return user;
};

export const people = routes({
  'GET /me': (ask) => publicUser(ask, signedIn(ask)),

  'GET /myinfo': (ask) => {
    const user = signedIn(ask);
    const vouchers = usableVouchers(ask).length;
    return {
      benefit: benefitOf(ask, user),
      level: user.level,
      name: user.name,
      unread_count: unread(ask, user),
      has_shop_count: shopsOf(ask, user),
      is_order: ask.book.orders.of(user.id).length > 0,
      point: user.point,
      comment_count: ask.city.reviews.all().filter((review) => review.user_id === user.id && !review.is_owner).length,
      available_coupon_count: vouchers,
      roles: user.roles,
      permission_names: [],
      shop_color: shopsOf(ask, user) ? '#17703F' : '',
      unread_coupons_count: 0,
    };
  },

  'GET /my-unread': (ask) => ({ unread_count: unread(ask, signedIn(ask)), unread_coupons_count: 0 }),

  'GET /benefit': (ask) => ({
    benefit: benefitOf(ask, signedIn(ask)),
    benefit_list: levels.map(({ level_text, level_name, from, bonus }) => ({
      level_text,
      level_name,
      limit_order_amount_text: money(from),
      review_bonus_text: `${bonus}%`,
    })),
  }),

  'GET /users/:id/profile': ({ city, params }) => {
    const person = city.people.get(params['id']);
    if (!person) throw refuse(404, 'Not found.');
    return { id: person.id, name: person.name, avatar_url: person.avatar_url };
  },

  'PUT /users/:id/profile': (ask) => {
    const user = self(ask);
    const { name, files, telephone, calling_code } = ask.body;
    const fields: Partial<Person> = {};
    if (typeof name === 'string') {
      if (!name.trim() || name.length > 30) throw refuse(422, invalid);
      fields.name = name.trim();
    }
    if (Array.isArray(files)) {
      const picture = (files as { url?: string; status?: string }[]).findLast(({ status }) => status !== 'removed');
      fields.avatar_url = picture?.url ?? '';
    }
    if (telephone !== undefined) {
      fields.telephone = String(telephone).replace(/\D/g, '').replace(/^0/, '');
      fields.calling_code = String(calling_code ?? user.calling_code);
      fields.telephone_verified_at = null;
    }
    return publicUser(ask, ask.city.people.change(user, fields));
  },

  'PUT /user/password': (ask) => {
    const { password, password_confirmation } = ask.body;
    if (typeof password !== 'string' || password.length < 8 || password !== password_confirmation) {
      throw refuse(422, invalid);
    }
    ask.book.setPassword(signedIn(ask).id, password);
    return {};
  },

  'GET /users/my/settings': (ask) => ask.book.settings.get(signedIn(ask).id) ?? usualSettings,
  'PUT /users/my/settings': (ask) => {
    const { id } = signedIn(ask);
    const settings = { ...(ask.book.settings.get(id) ?? usualSettings) };
    for (const name of Object.keys(settings) as (keyof MySettings)[]) {
      if (typeof ask.body[name] === 'boolean') settings[name] = ask.body[name];
    }
    ask.book.settings.set(id, settings);
    return settings;
  },

  'GET /users/my/payments': (ask) => {
    signedIn(ask);
    return [];
  },
  'DELETE /users/payments/:id': (ask) => {
    signedIn(ask);
    return {};
  },

  'GET /users/my/orders': (ask) => {
    const orders = ask.book.orders.of(signedIn(ask).id).reverse();
    const { data, ...rest } = paged(orders, ask.query);
    return { data: data.map((order) => orderView(ask, order)), ...rest };
  },
  'DELETE /users/:id/orders/:order_id': (ask) => {
    const user = self(ask);
    const order = ask.book.orders.get(ask.params['order_id']);
    if (order?.user_id !== user.id) throw refuse(404, 'Not found.');
    ask.book.orders.change(order, { is_deleted: true });
    return {};
  },

  'GET /my-delivery-business': (ask) => {
    const { id } = signedIn(ask);
    const of = <T extends { workers: { user_id: number; is_approve: boolean }[] }>(places: T[]) =>
      places.flatMap((place) => {
        const worker = place.workers.find(({ user_id }) => user_id === id);
        return worker ? [{ ...place, worker: { is_ready: ask.book.isReady(id), is_approve: worker.is_approve } }] : [];
      });
    const brief = ({ id, name, address, lat, lng, worker }: ReturnType<typeof of>[number] & Brief) => ({
      id,
      name,
      address,
      lat,
      lng,
      worker,
    });
    return {
      contract_shops: of(ask.city.shops.all()).map(brief),
      contract_agencies: of(ask.city.agencies.all()).map(brief),
    };
  },
  'GET /my-delivery-business-ids': (ask) => {
    const { id } = signedIn(ask);
    const ids = (places: { id: number; workers: { user_id: number }[] }[]) =>
      places.filter(({ workers }) => workers.some(({ user_id }) => user_id === id)).map((place) => place.id);
    return { shop_ids: ids(ask.city.shops.all()), agency_ids: ids(ask.city.agencies.all()) };
  },
  'PUT /my-delivery-business/:type/:id/ready': (ask) => {
    ask.book.setReady(signedIn(ask).id, ask.body['is_ready'] === '1');
    return {};
  },
});

interface Brief {
  id: number;
  name: string;
  address: string;
  lat: number;
  lng: number;
}
