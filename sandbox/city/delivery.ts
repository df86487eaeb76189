import type { Point, Shop } from './records';

/** Kilometres over ground between two points. */
export function distance(a: Point, b: Point): number {
  const rad = Math.PI / 180;
  const half = (degrees: number) => Math.sin((degrees * rad) / 2) ** 2;
  const h = half(b.lat - a.lat) + Math.cos(a.lat * rad) * Math.cos(b.lat * rad) * half(b.lng - a.lng);
  return 2 * 6371 * Math.asin(Math.min(1, Math.sqrt(h)));
}

type Fees = Pick<
  Shop,
  'ship_price' | 'add_delivery_distance' | 'each_distance' | 'each_distance_price' | 'min_ship_price' | 'max_ship_price'
>;

/** The fee over this way: the base, then a step for each begun stretch beyond the distance that it covers. */
export function deliveryFee(shop: Fees, km: number): number {
  const beyond = Math.max(0, km - shop.add_delivery_distance);
  const steps = shop.each_distance > 0 ? Math.ceil(beyond / shop.each_distance - 1e-9) : 0;
  const fee = shop.ship_price + steps * shop.each_distance_price;
  return Math.min(Math.max(fee, shop.min_ship_price), shop.max_ship_price || Infinity);
}

/** What the courier company asks, whoever the shop is. */
export const courierFee = (km: number): number => 16_000 + Math.ceil(Math.max(0, km - 2)) * 5_000;

/** The delivery fee; 0 where it is agreed with the shop. */
export function feeOver(shop: Fees & Pick<Shop, 'delivery_type'>, km: number): number {
  if (shop.delivery_type === 'etc') return 0;
  return shop.delivery_type === 'lalamove' ? courierFee(km) : deliveryFee(shop, km);
}

/** The least order that the shop brings this far. */
export function limitPrice(shop: Pick<Shop, 'limit_price' | 'is_distance_limit_price'>, km: number): number {
  return shop.is_distance_limit_price
    ? Math.round((shop.limit_price * (1 + Math.floor(km / 3) * 0.5)) / 1000) * 1000
    : shop.limit_price;
}

/** Minutes from the order to the door. */
export function deliveryMinutes(
  shop: Pick<Shop, 'cooking_minute' | 'add_delivery_duration_minute'>,
  km: number,
): number {
  return Math.round(shop.cooking_minute + shop.add_delivery_duration_minute + 4 + km * 3);
}
