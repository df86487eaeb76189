import type { OrderType } from '../../src/app/core/records/order';
import { deliveryMinutes } from '../city/delivery';
import { pointWorth } from '../city/money';
import type { IssuedVoucher, Shop, Voucher } from '../city/records';
import { record, word } from '../city/save';
import { soldAt } from '../city/sale-areas';
import { deliveryTo, termsAt } from '../city/shop-view';
import type { Destination } from './tables';
import { invalid, refuse, type RequestContext } from './context';
import { usableVouchers } from './coupons';
import { types } from './order-record';

/** How far it is and how long it takes, in the fields of an order. */
export function stretch(shop: Shop, km: number) {
  const minutes = deliveryMinutes(shop, km) - shop.cooking_minute;
  return {
    delivery_distance_text: `${km.toFixed(1)} km`,
    delivery_distance_value: Math.round(km * 1000),
    delivery_duration_text: `${minutes}분 이내`,
    delivery_duration_value: minutes * 60,
  };
}

const nowhere = {
  delivery_distance_text: '',
  delivery_distance_value: 0,
  delivery_duration_text: '',
  delivery_duration_value: 0,
};

/** The address of an order: only the fields that an order keeps, each in its type, with distance and time. */
export function destination(context: RequestContext, shop: Shop, sent: unknown): Destination {
  const ship = record(sent);
  const [lat, lng] = [ship['lat'], ship['lng']].map((value) => Number(word(value) || NaN));
  const isKnown = Math.abs(lat) <= 90 && Math.abs(lng) <= 180;
  const at = isKnown ? { lat: lat, lng: lng } : { lat: null, lng: null };
  const text = (name: string, length: number) => word(ship[name]).trim().slice(0, length);
  return {
    ...at,
    address: text('address', 500),
    address_detail: text('address_detail', 100),
    buyer_name: text('buyer_name', 60) || (context.user?.name ?? ''),
    calling_code: text('calling_code', 4).replace(/\D/g, '') || (context.user?.calling_code ?? ''),
    telephone: text('telephone', 20) || (context.user?.telephone ?? ''),
    ...(isKnown ? stretch(shop, deliveryTo(shop, { ...context, lat, lng }).distance) : nowhere),
  };
}

/** The request as if it came from where the order goes: a shop's terms depend on the place. */
export const standingAt = (context: RequestContext, { lat, lng }: Destination): RequestContext =>
  lat === null || lng === null ? context : { ...context, lat, lng };

export const isReached = (shop: Shop, context: RequestContext) => !!soldAt(shop, context);

export function terms(context: RequestContext, shop: Shop, type: OrderType, isPickup: boolean) {
  return {
    type,
    is_pickup: type === 'reservation' && isPickup && shop.can_pickup,
    fee: deliveryTo(shop, context).pre_delivery_price,
    limit_free_price: termsAt(shop, context).limit_free_price,
    is_courier: shop.delivery_type === 'lalamove',
    packing_discount_price: shop.packing_discount_price,
  };
}

/** Points can only be spent in these amounts. */
const portions = [500, 1000, 2000, 5000, 10_000];

export const pointOptions = (context: RequestContext, shop: Shop, goods: number) =>
  shop.is_point
    ? portions
        .filter((points) => points <= (context.user?.point ?? 0) && points * pointWorth <= goods)
        .map((points) => ({ use_point: points, payment_point: points * pointWorth }))
    : [];

export const fits = ({ shop_id, limit_price, currency, disabled }: Voucher, shop: Shop, goods: number): boolean =>
  !disabled && (shop_id === null || shop_id === shop.id) && currency === shop.currency && (limit_price ?? 0) <= goods;

export const held = (context: RequestContext, shop: Shop): { issued: IssuedVoucher; voucher: Voucher }[] =>
  usableVouchers(context).filter(({ voucher }) => voucher.shop_id === null || voucher.shop_id === shop.id);

/** The dishes that the shop adds for nothing: to an order of this worth, and for a review. */
export const gifts = (shop: Shop, goods: number) => ({
  service_product_id: shop.is_service_product && goods >= shop.service_product_limit ? shop.service_product_id : null,
  review_service_product_id: shop.is_review_service ? shop.review_service_product_id : null,
});

/** Who goes to the customer. Shops that don't deliver may still come to those who book. */
export function partnerOf(shop: Shop, type: OrderType): '' | 'lalamove' | 'app' {
  const isBrought = shop.is_delivery || (type === 'reservation' && shop.can_pickup);
  if (type === 'packing' || !isBrought) return '';
  return shop.is_delivery && shop.delivery_type === 'lalamove' ? 'lalamove' : 'app';
}

export const typeOf = (value: unknown): OrderType => {
  const type = types.find((one) => one === value);
  if (!type) throw refuse(422, invalid);
  return type;
};
