import { CourierQuotation } from '@/core/records/courier-quotation';

/** The courier's price for this order; the shop pays it from its free amount on, which counts before discounts. */
export function courierTerms(
  { delivery_price = 0 }: CourierQuotation,
  { limit_free_price }: { limit_free_price: number },
  { sub_total }: { sub_total: number },
  hasFee: boolean,
) {
  const isFree = !hasFee || (limit_free_price > 0 && limit_free_price <= sub_total);
  return { isFree, ship_price: isFree ? 0 : delivery_price };
}
