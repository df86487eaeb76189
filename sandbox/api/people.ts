import type { Locale } from '../../src/app/core/records/common';
import type { MySettings } from '../../src/app/core/records/user';
import { stamp } from '../city/dates';
import { money } from '../city/money';
import type { Person } from '../city/records';
import { list, word } from '../city/save';
import { usualSettings } from './tables';
import { invalid, refuse, routes, signedIn, type RequestContext } from './context';
import { usableVouchers } from './coupons';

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

/** Member levels, from the amount ordered in a month, with the percentage that a review earns. */
const levels = [
  { level_text: '1', level_name: '브론즈', from: 0, bonus: 1 },
  { level_text: '2', level_name: '실버', from: 500_000, bonus: 2 },
  { level_text: '3', level_name: '골드', from: 1_500_000, bonus: 3 },
];

function standing({ tables, now }: RequestContext, person: Person) {
  const month = stamp(now).slice(0, 7);
  const spent = tables.orders
    .of(person.id)
    .filter(({ status, created_at }) => status === 6 && created_at.startsWith(month))
    .reduce((sum, { grand_total }) => sum + grand_total, 0);
  const at = Math.max(
    person.level - 1,
    levels.findLastIndex(({ from }) => spent >= from),
  );
  return { spent, level: levels[at] ?? levels[0], next: levels[at + 1] };
}

/** What a review of an order earns this person beside the shop's own points, in percent. */
export const bonusOf = (context: RequestContext, person: Person): number => standing(context, person).level.bonus;

function benefitOf(context: RequestContext, person: Person) {
  const { spent, level, next } = standing(context, person);
  return {
    level_text: level.level_text,
    level_name: level.level_name,
    need_amount_text: next ? toNext[context.locale](money(Math.max(0, next.from - spent))) : '',
    review_bonus_text: `${level.bonus}%`,
    monthly_order_amount_text: money(spent),
    need_amount_value: next ? Math.min(1, spent / next.from) : 1,
  };
}

/** What people who deal with each other see of one another. */
export const contact = ({ id, name, avatar_url, level, locale, calling_code, telephone }: Person) => ({
  id,
  name,
  avatar_url,
  level,
  locale,
  calling_code,
  telephone,
});

const unread = ({ tables }: RequestContext, { id }: Person) =>
  tables.notifications.of(id).filter(({ read_at }) => !read_at).length;

/** The fields that the app renews from time to time in its copy of the user. */
function account(context: RequestContext, person: Person) {
  const { city, tables } = context;
  const shops = city.shops.of(person.id).length;
  return {
    benefit: benefitOf(context, person),
    level: person.level,
    name: person.name,
    unread_count: unread(context, person),
    has_shop_count: shops,
    is_order: tables.orders.of(person.id).length > 0,
    point: person.point,
    comment_count: city.reviews.all().filter(({ user_id }) => user_id === person.id).length,
    available_coupon_count: usableVouchers({ ...context, user: person }).length,
    roles: person.roles,
    permission_names: [],
    shop_color: shops ? '#17703F' : '',
    unread_coupons_count: 0,
  };
}

/** The whole record, for its person alone. */
export function ownRecord(context: RequestContext, person: Person) {
  const { password: _, provider_id: __, ...shown } = person;
  return { ...shown, ...account(context, person), files: [], push_tokens: [] };
}

const self = (context: RequestContext): Person => {
  const user = signedIn(context);
  if (String(user.id) !== context.params['id']) throw refuse(403, 'This action is unauthorized.');
  return user;
};

export const people = routes({
  'GET /me': (context) => ownRecord(context, signedIn(context)),
  'GET /myinfo': (context) => account(context, signedIn(context)),
  'GET /my-unread': (context) => ({ unread_count: unread(context, signedIn(context)), unread_coupons_count: 0 }),

  'GET /benefit': (context) => ({
    benefit: benefitOf(context, signedIn(context)),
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

  'PUT /users/:id/profile': (context) => {
    const user = self(context);
    const { name, files, telephone, calling_code } = context.body;
    const fields: Partial<Person> = {};
    if (name !== undefined) {
      fields.name = word(name).trim();
      if (!fields.name || fields.name.length > 30) throw refuse(422, invalid);
    }
    if (Array.isArray(files)) {
      fields.avatar_url = word(list(files).findLast(({ status }) => status !== 'removed')?.['url']);
    }
    const number = word(telephone).replace(/\D/g, '').replace(/^0/, '');
    const code = word(calling_code) || user.calling_code;
    // A number that comes back unchanged stays verified.
    if (telephone !== undefined && (number !== user.telephone || code !== user.calling_code)) {
      Object.assign(fields, { telephone: number, calling_code: code, telephone_verified_at: null });
    }
    return ownRecord(context, context.city.people.change(user, fields));
  },

  'PUT /user/password': (context) => {
    const { password, password_confirmation } = context.body;
    if (typeof password !== 'string' || password.length < 8 || password !== password_confirmation) {
      throw refuse(422, invalid);
    }
    context.tables.sessions.setPassword(signedIn(context).id, password);
    return {};
  },

  'GET /users/my/settings': (context) => context.tables.settings.get(signedIn(context).id) ?? usualSettings,
  'PUT /users/my/settings': (context) => {
    const { id } = signedIn(context);
    const settings = { ...(context.tables.settings.get(id) ?? usualSettings) };
    for (const name of Object.keys(settings) as (keyof MySettings)[]) {
      if (typeof context.body[name] === 'boolean') settings[name] = context.body[name];
    }
    context.tables.settings.set(id, settings);
    return settings;
  },

  'GET /users/my/payments': (context) => context.tables.cards.of(signedIn(context).id),
  'DELETE /users/payments/:id': (context) => {
    const { id } = signedIn(context);
    const card = context.tables.cards.get(context.params['id']);
    if (card?.user_id !== id) throw refuse(404, 'Not found.');
    context.tables.cards.remove(card.id);
    return {};
  },
});
