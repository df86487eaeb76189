import { CourierQuotation } from '@/core/records/courier-quotation';

/** The courier's price for this order. From `limit_free_price` on, before discounts, the shop pays it. */
export function courierTerms(
  { delivery_price = 0 }: CourierQuotation,
  { limit_free_price }: { limit_free_price: number },
  { sub_total }: { sub_total: number },
  hasFee: boolean,
) {
  const isFree = !hasFee || (limit_free_price > 0 && limit_free_price <= sub_total);
  return { isFree, ship_price: isFree ? 0 : delivery_price };
}
