import type { Tables } from '../api/tables';
import { customersOf } from '../api/figures';
import type { City } from './city';
import { daysFrom } from './dates';
import { ids } from './people';
import { issued, shownVoucher } from './vouchers';
import { text, translated } from './words';

const names = [
  '다시 찾아주셔서 감사해요',
  'Thanks for coming back',
  'Cảm ơn bạn đã quay lại',
  'またのご来店に感謝',
  '感谢再次光临',
  'ขอบคุณที่กลับมาอีก',
];

/** Vouchers with which shops have thanked regular customers. Those who have ordered again since have used theirs. */
export function openThanks(tables: Tables, city: City, now = new Date()): void {
  for (const shop of [...city.shops.of(ids.owner), ...city.shops.of(ids.owner2)]) {
    const voucher = city.vouchers.add({
      ...shownVoucher(daysFrom(now, -30)),
      ...translated({ name: text(names) }),
      shop_id: shop.id,
      code: null,
      type: 'shop',
      use_type: 'day',
      period_day: 45,
      price: 20_000,
      currency: shop.currency,
      limit_price: null,
    });
    const regulars = [...customersOf(tables, shop.id)].filter(([id, orders]) => id > ids.manager && orders.length > 4);
    regulars.slice(0, 8).forEach(([user_id, orders], i) => {
      const given = city.issuedVouchers.add({ ...issued(voucher, daysFrom(now, 3 * i - 25)), user_id });
      const next = orders.find(
        ({ created_at, grand_total, payment_method, status }) =>
          created_at > given.created_at && status === 6 && payment_method !== 'online-card' && grand_total > 60_000,
      );
      if (!next) return;
      city.issuedVouchers.change(given, { used_at: next.created_at });
      tables.orders.change(next, { user_coupon_id: given.id, grand_total: next.grand_total - voucher.price });
    });
  }
}
