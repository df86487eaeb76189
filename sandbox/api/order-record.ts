import type { Locale } from '../../src/app/core/records/common';
import type { OrderType } from '../../src/app/core/records/order';
import type { OrderStatus } from '../../src/app/core/records/order-status';
import { deliveryFee, distance } from '../city/delivery';
import { money } from '../city/money';
import { findProduct, productRow } from '../city/product-view';
import type { Shop } from '../city/records';
import { locales, said } from '../city/words';
import type { Job, OrderLine, PlacedOrder } from './tables';
import type { RequestContext } from './context';
import { invoicesOf } from './invoice-view';
import { contact } from './people';
import { ridesOf } from './rides';
import { isSentence, say, type Sentence } from './texts';

const icons = [
  'close-circle-outline',
  'receipt-outline',
  'checkmark-done-outline',
  'restaurant-outline',
  'bicycle-outline',
  'location-outline',
  'flag-outline',
];

/** How an order ends: a shop may also come to its customer. */
type Way = OrderType | 'visit';
const wayOf = ({ type, is_pickup }: PlacedOrder): Way => (type === 'reservation' && is_pickup ? 'visit' : type);

const steps = ['주문취소', '주문접수', '주문확인', '준비중', '배달중'];
const lastSteps: Record<Way, string[]> = {
  delivery: ['도착', '배달완료'],
  packing: ['준비완료', '서비스완료'],
  reservation: ['준비완료', '서비스완료'],
  visit: ['도착', '서비스완료'],
};

const headlines = [
  '주문이 취소되었습니다',
  '주문이 접수되었습니다',
  '주문이 확인 되었습니다',
  '상품을 준비중입니다',
  '배달을 시작 하였습니다',
];
const lastHeadlines: Record<Way, string[]> = {
  delivery: ['직원이 고객님이 계신곳에 도착했습니다', '배달이 완료되었습니다'],
  packing: ['포장 준비가 완료되었습니다', '서비스가 완료 되었습니다'],
  reservation: ['예약 준비가 완료되었습니다', '서비스가 완료 되었습니다'],
  visit: ['직원이 고객님이 계신곳에 도착했습니다', '서비스가 완료 되었습니다'],
};

const typeLabels: Record<OrderType, string> = {
  delivery: '배달',
  packing: '포장',
  reservation: '예약',
};

export const typeLabel = (type: OrderType): string => typeLabels[type];

export const types = Object.keys(typeLabels) as OrderType[];

/** How far the order has come, and what can come next, in the words of its way. */
const statusOptions = (order: PlacedOrder) =>
  [...steps, ...lastSteps[wayOf(order)]].map((label, value) => ({
    value: value as OrderStatus,
    label,
    icon: icons[value],
  }));

/** Rooms and previews show these texts as markup, so what people typed must not look like any. */
const plain = (text: string) => text.replace(/</g, '‹').replace(/>/g, '›');

export const perLanguage = (write: (locale: Locale) => string) =>
  Object.fromEntries(locales.map((locale) => [locale, write(locale)]));

export function lineRow(context: RequestContext, line: OrderLine, locale = context.locale) {
  const found = findProduct(context.city, line.product_id);
  return {
    ...line,
    product: found ? productRow(found.product, found.shop, { ...context, locale }) : null,
    options: line.options.map((option) => ({
      id: option.id,
      name: said(option, 'name', locale),
      price: option.price,
      discount_price: option.discount_price,
    })),
  };
}

/** The line with its place on the shelf. Only marts number what they sell. */
function shelved({ city, locale }: RequestContext, { id, product_id, qty }: OrderLine) {
  const product = city.products.get(product_id);
  if (!product?.sku) return [];
  const { sku, thumb_url, category_id, sort } = product;
  const aisle = String.fromCharCode(64 + (city.menuCategories.get(category_id)?.sort ?? 1));
  return [
    { id, qty, product: { name: said(product, 'name', locale), sku, thumb_url, ecount_position: `${aisle}-${sort}` } },
  ];
}

function named({ city }: RequestContext, { product_id, options }: OrderLine, locale: Locale): string {
  const product = city.products.get(product_id);
  const name = product ? said(product, 'name', locale) : '—';
  const extras = options.map((option) => said(option, 'name', locale)).join(', ');
  return plain(extras ? `${name} (${extras})` : name);
}

/** What the shop adds for nothing, as the reader calls it. */
export function giftNames(
  { city, locale }: RequestContext,
  order: Pick<PlacedOrder, 'service_product_id' | 'review_service_product_id'>,
) {
  const nameOf = (id: number | null) => {
    const dish = city.products.get(id);
    return dish ? said(dish, 'name', locale) : '';
  };
  return {
    service_product_name: nameOf(order.service_product_id),
    review_service_product_name: nameOf(order.review_service_product_id),
  };
}

const note = (locale: Locale, sentence: Sentence, text: string | null) =>
  !!text && `${say(sentence, locale)}: ${plain(text)}`;

const joined = (parts: (string | false)[]) => parts.filter((part) => typeof part === 'string').join('\n');

/** Everything that the shop must know to prepare the order. `names` is the language of the dishes. */
function lines(context: RequestContext, order: PlacedOrder, locale: Locale, names = locale): string {
  const gifts = giftNames({ ...context, locale: names }, order);
  return joined([
    ...order.items.map((line) => `${named(context, line, names)} × ${line.qty}`),
    note(locale, 'gift', gifts.service_product_name),
    note(locale, 'reviewGift', gifts.review_service_product_name),
  ]);
}

/**
 * The order written out: the first message of its room, and what people copy, print and forward. `names` is the
 * language of the dishes where it is not that of the sentences.
 */
export function writtenOut(context: RequestContext, order: PlacedOrder, locale: Locale, names = locale): string {
  const shop = context.city.shops.get(order.shop_id)!;
  const { ship, currency } = order;
  const price = (sentence: 'goods' | 'fee' | 'total', amount: number) =>
    `${say(sentence, locale)}: ${money(amount, currency)}`;
  const off = (sentence: 'discount' | 'points' | 'voucher', amount: number) =>
    amount > 0 && `${say(sentence, locale)}: -${money(amount, currency)}`;
  const isBrought = order.type === 'delivery' || order.is_pickup;
  const paid = isSentence(order.payment_method) ? say(order.payment_method, locale) : order.payment_method;
  return joined([
    `#${order.id} ${plain(said(shop, 'name', names))}`,
    say(order.type, locale),
    '',
    lines(context, order, locale, names),
    '',
    price('goods', order.sub_total),
    off('discount', order.discount_amount),
    off('points', order.payment_point),
    off('voucher', voucherOf(context, order)?.price ?? 0),
    isBrought && price('fee', order.ship_price),
    price('total', order.grand_total),
    `${say('payment', locale)}: ${paid}`,
    note(locale, 'date', order.reservation_date && order.reservation_date.slice(0, 16).replace('T', ' ')),
    note(locale, 'request', order.comment),
    isBrought && note(locale, 'address', [ship.address, ship.address_detail].filter(Boolean).join(', ')),
  ]);
}

export function voucherOf({ city }: RequestContext, { user_coupon_id }: PlacedOrder) {
  return city.vouchers.get(city.issuedVouchers.get(user_coupon_id)?.voucher_id);
}

function shopOf(context: RequestContext, shop: Shop) {
  const owner = context.city.people.get(shop.user_id);
  return {
    id: shop.id,
    name: said(shop, 'name', context.locale),
    user_id: shop.user_id,
    master_user_id: shop.master_user_id,
    thumb_url: shop.thumb_url,
    address: shop.address,
    calling_code: shop.calling_code,
    telephone: shop.telephone,
    lat: shop.lat,
    lng: shop.lng,
    currency: shop.currency,
    timezone: shop.timezone,
    reply_time: shop.reply_time,
    owner: owner ? contact(owner) : null,
  };
}

const personOf = ({ city }: RequestContext, id: number | null) => {
  const found = city.people.get(id);
  return found ? contact(found) : null;
};

/** Seconds from the order to the customer's door, or to the moment at which it is ready. */
export const shippingSeconds = ({ cooking_minute, pre_moving_sec, pre_delay_sec }: PlacedOrder): number =>
  cooking_minute * 60 + pre_moving_sec + pre_delay_sec;

/** The record with everybody it concerns. The app copies it whole into the realtime database. */
export function orderRecord(context: RequestContext, order: PlacedOrder) {
  const shop = context.city.shops.get(order.shop_id)!;
  const buyer = personOf(context, order.user_id);
  const voucher = voucherOf(context, order);
  return {
    ...order,
    display_id: `#${order.id}`,
    order_label: typeLabel(order.type),
    status_options: statusOptions(order),
    status_message_options: [...headlines, ...lastHeadlines[wayOf(order)]].map((label, value) => ({ value, label })),
    items: order.items.map((line) => lineRow(context, line)),
    ...giftNames(context, order),
    ecount_items: order.items.flatMap((line) => shelved(context, line)),
    without_pending_invoices: invoicesOf(context.tables, order),
    shop: shopOf(context, shop),
    shop_name_locale_messages: perLanguage((locale) => plain(said(shop, 'name', locale))),
    items_locale_messages: perLanguage((locale) => lines(context, order, locale)),
    items_name_locale_messages: perLanguage((locale) =>
      order.items.map((line) => named(context, { ...line, options: [] }, locale)).join(', '),
    ),
    ship: { ...order.ship, buyer, buyer_id: order.user_id },
    worker: personOf(context, order.worker_id),
    user_coupon: voucher ? { price: voucher.price, currency: voucher.currency } : null,
    pre_shipping_sec: shippingSeconds(order),
    available_ship_partners: 'lalamove,grab,app',
    ...ridesOf(context.tables, order.id),
  };
}

/** What an agency asks for bringing this order. */
export function agencyFee(context: RequestContext, agencyId: number, order: PlacedOrder): number {
  const agency = context.city.agencies.get(agencyId)!;
  const shop = context.city.shops.get(order.shop_id)!;
  const { lat, lng } = order.ship;
  const km = lat === null || lng === null ? 0 : distance(shop, { lat, lng });
  return deliveryFee({ ...agency, ship_price: agency.base_ship_price, min_ship_price: 0, max_ship_price: 0 }, km);
}

/** A delivery that an agency does, with its order and everybody it concerns. */
export function jobRecord(context: RequestContext, job: Job) {
  const agency = context.city.agencies.get(job.agency_id)!;
  const order = orderRecord(context, context.tables.orders.get(job.order_id)!);
  return {
    ...job,
    agency: {
      id: agency.id,
      name: said(agency, 'name', context.locale),
      address: agency.address,
      calling_code: agency.calling_code,
      telephone: agency.telephone,
      owner_id: agency.owner_id,
      owner: personOf(context, agency.owner_id),
    },
    shop: order.shop,
    order,
    worker: personOf(context, job.worker_id),
    currency: agency.currency,
    base_ship_price: agency.base_ship_price,
    add_delivery_distance: agency.add_delivery_distance,
    each_distance: agency.each_distance,
    each_distance_price: agency.each_distance_price,
  };
}
