import type { Id, Locale } from '../../src/app/core/records/common';
import type { City } from './city';
import { momentOf } from './dates';
import { deliveryMinutes, distance, feeOver, limitPrice } from './delivery';
import { allDay, isoIn, nextOpening, salesState } from './hours';
import { money } from './money';
import { offers } from './notes';
import type { Person, Point, Shop, ShopClass, Voucher } from './records';
import { soldAt } from './sale-areas';
import { said } from './words';

/** Who asks, from where, and when. */
export interface Asker extends Point {
  locale: Locale;
  now: Date;
  user?: Person | undefined;
}

export interface Sales {
  /** Can deliver now. */
  is_order: boolean;
  /** Only orders for later. */
  on_pre_order: boolean;
  is_packing_order: boolean;
  is_reservation_order: boolean;
  default_reservation_date: string | null;
  is_order_label: string;
  is_order_color: string;
}

const halfHour = 30 * 60_000;

/** The kitchen needs its time, and bookings are for whole and half hours. */
const firstBooking = ({ cooking_minute, timezone }: Shop, opening: Date) =>
  isoIn(new Date(Math.ceil((opening.getTime() + cooking_minute * 60_000) / halfHour) * halfHour), timezone);

/** What can be ordered from a shop at this moment. */
export function salesNow(shop: Shop, now: Date): Sales {
  const state = salesState(shop, now, 'delivery');
  // Customers may still have the page or the checkout of a hidden shop open.
  const isSelling = shop.is_display && shop.is_approve;
  const open = isSelling && state === 'open' && !shop.disabled_delivery;
  const next = isSelling && shop.can_reservation && !open ? nextOpening(shop, now) : undefined;
  const later = shop.can_reservation && (open || !!next);
  const [is_order_label, is_order_color] = open
    ? shop.is_delivery
      ? ['주문가능', 'success']
      : shop.can_packing
        ? ['포장가능', 'cyan']
        : ['예약가능', 'blue']
    : next
      ? ['예약가능', 'warning']
      : state === 'holiday'
        ? ['오늘휴무', 'medium']
        : state === 'break'
          ? ['쉬는시간', 'medium']
          : ['영업종료', 'medium'];
  return {
    is_order: open && shop.is_delivery,
    on_pre_order: !open && !!next && shop.is_delivery,
    is_packing_order: open && shop.can_packing,
    is_reservation_order: later,
    default_reservation_date: next ? firstBooking(shop, next) : null,
    is_order_label,
    is_order_color,
  };
}

/** The shop on the terms of the asker's area, or on its own terms where it doesn't deliver. */
export const termsAt = (shop: Shop, here: Point & { now: Date }): Shop => soldAt(shop, here) ?? shop;

/** The way to the customer: fee, least order and texts about them. */
export function deliveryTo(stored: Shop, to: Point & { now: Date }) {
  const shop = termsAt(stored, to);
  const km = distance(shop, to);
  // Some shops agree the fee with the customer. For the others the text names the amount that counts.
  const isAgreed = shop.delivery_type === 'etc';
  const fee = feeOver(shop, km);
  return {
    distance: Number(km.toFixed(2)),
    pre_delivery_price: fee,
    limit_price: limitPrice(shop, km),
    delivery_title: '배달비',
    delivery_type_label: isAgreed ? '채팅협의' : fee ? money(fee, shop.currency) : '무료',
    delivery_time_text: shop.is_delivery ? `${Math.ceil(deliveryMinutes(shop, km) / 5) * 5}분 이내` : '',
  };
}

export interface Offer {
  type: 'discount' | 'discount_limit' | 'service_product_limit' | 'review_service' | 'free' | 'packing';
  text: string;
}

/** What the shop gives with an order, in the asker's words. */
function offersOf(city: City, shop: Shop, locale: Locale): Offer[] {
  const say = (line: keyof typeof offers, percent: number, amount: number, dish = '') =>
    offers[line][locale]
      .replace('%', () => `${percent}%`)
      .replace('#', () => money(amount, shop.currency))
      .replace('@', () => dish);
  const list: Offer[] = [];
  if (shop.is_discount && shop.discount > 0) {
    const limit = shop.discount_limit;
    list.push({
      type: limit ? 'discount_limit' : 'discount',
      text: say(limit ? 'discountFrom' : 'discount', shop.discount, limit),
    });
  }
  const gift = shop.is_service_product ? city.products.get(shop.service_product_id) : undefined;
  if (gift) {
    list.push({
      type: 'service_product_limit',
      text: say('gift', 0, shop.service_product_limit, said(gift, 'name', locale)),
    });
  }
  const treat = shop.is_review_service ? city.products.get(shop.review_service_product_id) : undefined;
  if (treat) list.push({ type: 'review_service', text: say('review', 0, 0, said(treat, 'name', locale)) });
  if (shop.is_delivery && shop.limit_free_price)
    list.push({ type: 'free', text: say('free', 0, shop.limit_free_price) });
  if (shop.can_packing && shop.packing_discount_price) {
    list.push({ type: 'packing', text: say('packing', 0, shop.packing_discount_price) });
  }
  return list;
}

/** The vouchers that a shop hands out to anyone who taps. */
export const openVouchers = (city: City, shop: Shop, now: Date): Voucher[] =>
  city.vouchers.of(shop.id).filter((one) => canTake(one, now));

export const canTake = (voucher: Voucher, now: Date): boolean =>
  voucher.type === 'shop_coupon' &&
  voucher.is_display &&
  !voucher.is_deleted &&
  !voucher.code &&
  !voucher.disabled &&
  (!voucher.display_start_at || isPast(voucher.display_start_at, now)) &&
  !isPast(voucher.display_end_at, now) &&
  !isPast(voucher.use_end_at, now);

/** Whether a moment is past, as the backend writes it; no moment isn't. */
export const isPast = (at: string | null, now: Date): boolean => !!at && momentOf(at) < now;

/** Whether something that lasts until this moment still does; without a moment it never began. */
export const isRunning = (end: string | null, now: Date): boolean => !!end && !isPast(end, now);

/** How the shop is listed: premium while it pays for that. */
export const classOf = (shop: Shop, now: Date): ShopClass | 'premium' =>
  isRunning(shop.premium_end_at_static, now) ? 'premium' : shop.shop_class;

/** Stars and counts; a shop without reviews starts with five stars, as a new record does. */
export function ratingOf(city: City, shopId: number) {
  const count = { rating_1: 0, rating_2: 0, rating_3: 0, rating_4: 0, rating_5: 0 };
  const totals = { sum: 0, comments_count: 0, owner_comments_count: 0, pending_comments_count: 0 };
  for (const review of city.reviews.of(shopId)) {
    if (review.parent_id) totals.owner_comments_count++;
    else if (review.is_pending) totals.pending_comments_count++;
    else if (!review.is_blind) {
      totals.comments_count++;
      totals.sum += review.rating;
      const key = `rating_${review.rating}` as keyof typeof count;
      if (key in count) count[key]++;
    }
  }
  const { sum, ...counts } = totals;
  return {
    ...counts,
    rating_count: count,
    rate: counts.comments_count ? Math.round((sum / counts.comments_count) * 10) / 10 : 5,
  };
}

const industries: Record<string, string> = { mart: '마트', massage: '마사지', flower: '꽃·선물' };

/** A shop as every list shows it. */
export function shopRow(city: City, stored: Shop, asker: Asker) {
  const shop = termsAt(stored, asker);
  const { locale, now } = asker;
  const vouchers = openVouchers(city, shop, now);
  const best = vouchers.sort((a, b) => b.price - a.price)[0];
  const promotions = offersOf(city, shop, locale);
  const { rate, comments_count } = ratingOf(city, shop.id);
  const sales = salesNow(shop, now);
  return {
    id: shop.id,
    user_id: shop.user_id,
    name: said(shop, 'name', locale),
    tags: said(shop, 'tags', locale),
    thumb_url: shop.thumb_url,
    files: shop.files.slice(0, 3),
    lat: shop.lat,
    lng: shop.lng,
    currency: shop.currency,
    shop_category_id: shop.shop_category_id,
    industry_label: industries[shop.industry] ?? '',
    shop_class: classOf(shop, now),
    view_type: shop.view_type,
    videos_count: shop.videos.length,
    is_test: shop.is_test,
    is_highlight: isRunning(shop.highlight_end_at_static, now),
    is_new: isRunning(shop.new_end_at_static, now),
    on_sale: sales.is_order || sales.is_packing_order || sales.is_reservation_order,
    ...sales,
    ...deliveryTo(shop, asker),
    is_delivery: shop.is_delivery,
    delivery_type: shop.delivery_type,
    is_door_to_door: shop.is_door_to_door,
    is_distance_limit_price: shop.is_distance_limit_price,
    limit_free_price: shop.limit_free_price,
    can_packing: shop.can_packing,
    payment_methods: shop.payment_methods,
    is_card: shop.payment_methods.split(',').includes('online-card'),
    is_point: shop.is_point,
    is_discount: shop.is_discount,
    discount: shop.discount,
    has_coupon: vouchers.length > 0,
    direct_coupon_formated_price: best ? money(best.price, best.currency) : '',
    event_count: promotions.length,
    promotions,
    add_info_label: allDay(shop) ? '24시간' : '',
    low_price_label: shop.discount >= 15 && !shop.discount_limit ? '특가' : '',
    rate,
    comments_count,
    likes_count: shop.likes_count,
    all_trx_count: shop.all_trx_count,
    score: Math.round(rate * 20 + Math.log2(shop.all_trx_count + 1) * 5),
    sort_num: shop.id,
    delivery_time_start_static: shop.delivery_time_start_static,
    delivery_time_end_static: shop.delivery_time_end_static,
  };
}

export type ShopRow = ReturnType<typeof shopRow>;

const recent = (count: number): string => (count > 100 ? `${Math.floor(count / 100) * 100}+` : String(count));

/** The whole shop as its page shows it. */
export function shopPage(city: City, stored: Shop, asker: Asker) {
  const shop = termsAt(stored, asker);
  const owner = city.people.get(shop.user_id);
  const { locale } = asker;
  return {
    ...shopRow(city, shop, asker),
    master_user_id: shop.master_user_id,
    owner: { id: owner?.id, name: owner?.name, email: owner?.email, avatar_url: owner?.avatar_url },
    city: shop.city,
    country: shop.country,
    timezone: shop.timezone,
    address: shop.address,
    files: shop.files,
    files_count: shop.files.length,
    videos: shop.videos,
    description: said(shop, 'description', locale),
    menu_description: said(shop, 'menu_description', locale),
    blackboard: said(shop, 'blackboard', locale),
    calling_code: shop.calling_code,
    telephone: shop.telephone,
    nationality: nations[shop.nationality] ?? shop.nationality,
    hygiene: '',
    is_question: !shop.disabled_chat && (!shop.is_sale_question || salesState(shop, asker.now) === 'open'),
    owner_comments_count: ratingOf(city, shop.id).owner_comments_count,
    product_likes_count: city.products.of(shop.id).reduce((sum, one) => sum + one.likes_count, 0),
    view_count: shop.view_count,
    recent_trx_text: recent(shop.recent_trx_count),
    recent_trx_count: shop.recent_trx_count,
    created_at: shop.created_at,
    updated_at: shop.updated_at,
    can_pickup: shop.can_pickup,
    can_reservation: shop.can_reservation,
    packing_discount_price: shop.packing_discount_price,
    ship_price: shop.ship_price,
    add_delivery_distance: shop.add_delivery_distance,
    each_distance: shop.each_distance,
    each_distance_price: shop.each_distance_price,
    reply_time: shop.reply_time,
    reply_time_text: `${Math.ceil(shop.reply_time / 60)}분`,
    sales_time_start_static: shop.sales_time_start_static,
    sales_time_end_static: shop.sales_time_end_static,
    break_time_start_static: shop.break_time_start_static,
    break_time_end_static: shop.break_time_end_static,
  };
}

const nations: Record<string, string> = { VN: '베트남', KR: '대한민국', JP: '일본', TH: '태국' };

/** A record with the asked fields only, and always its id. */
export function only<T extends { id: Id }>(record: T, fields: string): Partial<T> {
  const wanted = new Set(['id', ...fields.split(',').map((field) => field.trim())]);
  return Object.fromEntries(Object.entries(record).filter(([key]) => wanted.has(key))) as Partial<T>;
}
