import { isManager } from '../city/product-view';
import { askedMoment, momentOf, stamp } from '../city/dates';
import type { IssuedVoucher, Person, Shop, Voucher } from '../city/records';
import { word } from '../city/save';
import { isPast } from '../city/shop-view';
import { issued, shownVoucher } from '../city/vouchers';
import { said, locales } from '../city/words';
import { invalid, refuse, routes, signedIn, type RequestContext } from './context';
import { isUsable } from './coupons';
import { paged } from './resource';
import { recordsOfShops, runsShop, theirShop } from './rights';

const languages = locales.filter((locale) => locale !== 'ko');
const prices: Partial<Record<string, number[]>> = {
  VND: [10_000, 20_000, 30_000, 50_000, 100_000, 200_000],
  KRW: [1000, 2000, 3000, 5000, 10_000],
  USD: [1, 2, 3, 5, 10],
};
const kinds = [
  { value: 'shop', label: '상점 발송 바우처' },
  { value: 'shop_coupon', label: '다운로드 바우처' },
  { value: 'event', label: '이벤트 바우처' },
];

/** With its offset: owners abroad read and change these moments by their own clock. */
const withOffset = (at: string | null): string | null => at && momentOf(at).toISOString();

const voucherRecord = ({ city, locale }: RequestContext, voucher: Voucher) => {
  const { translations, is_deleted: _, ...fields } = voucher;
  const names = translations.find(({ column }) => column === 'name');
  const shop = city.shops.get(voucher.shop_id);
  return {
    ...fields,
    use_start_at: withOffset(voucher.use_start_at),
    use_end_at: withOffset(voucher.use_end_at),
    display_start_at: withOffset(voucher.display_start_at),
    display_end_at: withOffset(voucher.display_end_at),
    ...Object.fromEntries(languages.map((language) => [`${language}_name`, names?.[language as 'en'] ?? ''])),
    shop: shop ? { id: shop.id, name: said(shop, 'name', locale) } : null,
  };
};

/** A voucher as lists show it, with its name in the reader's language. The editor gets the name in each language. */
const voucherRow = (context: RequestContext, voucher: Voucher) => ({
  ...voucherRecord(context, voucher),
  name: said(voucher, 'name', context.locale),
});

const canEdit = ({ city }: RequestContext, voucher: Voucher, user: Person): boolean =>
  voucher.shop_id === null ? isManager(user) : runsShop(city.shops.get(voucher.shop_id), user);

const editable = (context: RequestContext): Voucher[] => {
  const user = signedIn(context);
  return context.city.vouchers
    .all()
    .filter((voucher) => !voucher.is_deleted && canEdit(context, voucher, user))
    .reverse();
};

function theirs(context: RequestContext): Voucher {
  const user = signedIn(context);
  const voucher = context.city.vouchers.get(context.params['id']);
  if (!voucher || voucher.is_deleted) throw refuse(404, 'Not found.');
  if (!canEdit(context, voucher, user)) throw refuse(403, 'This action is unauthorized.');
  return voucher;
}

function choices(context: RequestContext) {
  const user = signedIn(context);
  const shops = context.city.shops
    .all()
    .filter((shop) => (isManager(user) ? shop.user_id === user.id : runsShop(shop, user)));
  if (!isManager(user) && !shops.length) throw refuse(403, 'This action is unauthorized.');
  return {
    myshops: shops.map((shop) => ({ id: shop.id, name: said(shop, 'name', context.locale), currency: shop.currency })),
    currency_options: Object.keys(prices).map((value) => ({ value, label: value })),
    type_options: isManager(user) ? kinds : kinds.slice(0, 2),
    price_options: prices,
  };
}

const wholeNumber = (value: unknown, most = 1e9): number | null => {
  if (value === null || value === undefined || value === '') return null;
  if (!/^\d+$/.test(word(value)) || Number(value) > most) throw refuse(422, invalid);
  return Number(value);
};

const moment = (value: unknown): string | null => {
  if (!value) return null;
  const at = askedMoment(word(value));
  if (!at) throw refuse(422, invalid);
  return stamp(at);
};

/** What the editor sends; the kind and the shop of a voucher stay as they began. */
function fieldsOf({ body, user }: RequestContext, old?: Voucher) {
  const name = word(body['name']).trim().slice(0, 50);
  const currency = word(body['currency']);
  const price = wholeNumber(body['price']);
  const use_type: Voucher['use_type'] = body['use_type'] === 'period' ? 'period' : 'day';
  const period_day = wholeNumber(body['period_day'], 9999);
  const [use_start_at, use_end_at] = [moment(body['use_start_at']), moment(body['use_end_at'])];
  const isTimed = use_type === 'day' ? !!period_day : !!use_start_at && !!use_end_at;
  const offered = Object.hasOwn(prices, currency) ? prices[currency] : undefined;
  const isAsBefore = price === old?.price && currency === old?.currency;
  const isOffered = isManager(user) || isAsBefore || offered?.includes(price ?? 0);
  if (!name || !price || !offered || !isTimed || !isOffered) throw refuse(422, invalid);
  return {
    name,
    translations: [
      {
        column: 'name',
        ...Object.fromEntries(languages.map((language) => [language, word(body[`${language}_name`]).slice(0, 50)])),
      },
    ],
    currency,
    price,
    use_type,
    period_day,
    use_start_at,
    // Vouchers with days have no end of their own: each copy counts from when it is given.
    use_end_at: use_type === 'day' ? null : use_end_at,
    qty: wholeNumber(body['qty']),
    user_qty: wholeNumber(body['user_qty']),
    limit_price: wholeNumber(body['limit_price']),
    is_display: body['is_display'] === true,
    display_start_at: moment(body['display_start_at']),
    display_end_at: moment(body['display_end_at']),
  };
}

const issuedRecord = (context: RequestContext, one: IssuedVoucher) => {
  const voucher = context.city.vouchers.get(one.voucher_id);
  const shop = context.city.shops.get(voucher?.shop_id);
  return {
    id: one.id,
    user_name: context.city.people.get(one.user_id)?.name,
    status: one.used_at ? 'completed' : 'pending',
    name: voucher && said(voucher, 'name', context.locale),
    shop_name: shop && said(shop, 'name', context.locale),
    use_start_at: one.use_start_at,
    use_end_at: one.use_end_at,
    created_at: one.created_at,
    is_use: isUsable(one, context.now),
    price: voucher?.price,
    currency: voucher?.currency,
    limit_price: voucher?.limit_price,
  };
};

const sendable = (context: RequestContext, voucher: Voucher, userId: number) => ({
  ...voucherRow(context, voucher),
  user_coupons: context.city.issuedVouchers
    .of(userId)
    .filter(({ voucher_id }) => voucher_id === voucher.id)
    .map((one) => issuedRecord(context, one)),
});

function receiver({ city, params }: RequestContext): Person {
  const person = city.people.get(params['user_id']);
  if (!person) throw refuse(404, 'Not found.');
  return person;
}

const isSent = ({ type, is_deleted, disabled }: Voucher) => type === 'shop' && !is_deleted && !disabled;

/** Vouchers as shops and the operator make them and hand them out. */
export const couponEditing = routes({
  'GET /coupons-mass': (context) => {
    const { data, ...page } = paged(editable(context), context.query);
    return { ...page, data: data.map((voucher) => voucherRow(context, voucher)) };
  },

  'GET /coupons': (context) => editable(context).map((voucher) => voucherRecord(context, voucher)),

  'GET /coupons/:id': (context) => voucherRecord(context, theirs(context)),

  'GET /coupons/create': (context) => ({ coupon: {}, type: 'shop', ...choices(context) }),

  'GET /coupons/:id/edit': (context) => ({ coupon: voucherRecord(context, theirs(context)), ...choices(context) }),

  'POST /coupons': (context) => {
    const user = signedIn(context);
    const type = kinds.find(({ value }) => value === context.body['type'])?.value as Voucher['type'] | undefined;
    const shop: Shop | undefined = type === 'event' ? undefined : context.city.shops.get(word(context.body['shop_id']));
    if (!type) throw refuse(422, invalid);
    if (type !== 'event' && !shop) throw refuse(422, '상점을 선택해주세요');
    if (shop ? !runsShop(shop, user) : !isManager(user)) throw refuse(403, 'This action is unauthorized.');
    const fields = { ...shownVoucher(context.now), ...fieldsOf(context), type, code: null, shop_id: shop?.id ?? null };
    return voucherRecord(context, context.city.vouchers.add(fields));
  },

  'PUT /coupons/:id': (context) => {
    const voucher = theirs(context);
    return voucherRecord(context, context.city.vouchers.change(voucher, fieldsOf(context, voucher)));
  },

  'DELETE /coupons/:id': (context) => {
    context.city.vouchers.change(theirs(context), { is_deleted: true });
    return {};
  },

  'GET /coupons/send/shops/:shop_id/users/:user_id': (context) => {
    const shop = theirShop(context, context.params['shop_id']);
    const { id } = receiver(context);
    const { data, ...page } = paged(context.city.vouchers.of(shop.id).filter(isSent).reverse(), context.query);
    return { ...page, data: data.map((voucher) => sendable(context, voucher, id)) };
  },

  'POST /coupons/:id/from-shop-to-users/:user_id': (context) => {
    const voucher = theirs(context);
    const { id } = receiver(context);
    const copies = context.city.issuedVouchers.all().filter(({ voucher_id }) => voucher_id === voucher.id);
    const held = copies.filter(({ user_id }) => user_id === id);
    if (held.some((one) => !one.used_at && !isPast(one.use_end_at, context.now)))
      throw refuse(422, '이미 사용 대기 중인 바우처가 있습니다');
    const isOut = copies.length >= (voucher.qty || Infinity) || held.length >= (voucher.user_qty || Infinity);
    if (!isSent(voucher) || isOut) throw refuse(422, '받을 수 없는 쿠폰입니다');
    context.city.issuedVouchers.add({ ...issued(voucher, context.now), user_id: id });
    return sendable(context, voucher, id);
  },

  'GET /user-coupons-mass': (context) => {
    const copies = context.city.issuedVouchers.all().flatMap((one) => {
      const shop_id = context.city.vouchers.get(one.voucher_id)?.shop_id;
      return shop_id ? [{ ...one, shop_id }] : [];
    });
    const textOf = (one: IssuedVoucher) => `${issuedRecord(context, one).user_name} ${issuedRecord(context, one).name}`;
    const { data, ...page } = paged(recordsOfShops(context, copies, textOf), context.query);
    return { ...page, data: data.map(({ record }) => issuedRecord(context, record)) };
  },
});
