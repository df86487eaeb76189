import { daysFrom, endOfDay, stamp } from './dates';
import type { IssuedVoucher, Voucher } from './records';

/** What most vouchers have in common: customers see them, and may take one. */
export const shownVoucher = (now: Date) =>
  ({
    type: 'shop_coupon',
    use_type: 'period',
    period_day: null,
    use_start_at: stamp(now),
    use_end_at: null as string | null,
    qty: null,
    user_qty: 1,
    is_display: true,
    display_start_at: null,
    display_end_at: null,
    created_at: stamp(now),
    disabled: false,
    is_deleted: false,
  }) as const;

/** A copy for somebody's hands; its days count from now. */
export const issued = (voucher: Voucher, now: Date): Omit<IssuedVoucher, 'id' | 'user_id'> => ({
  voucher_id: voucher.id,
  use_start_at: voucher.use_type === 'day' ? stamp(now) : voucher.use_start_at,
  use_end_at: voucher.use_type === 'day' ? endOfDay(daysFrom(now, voucher.period_day ?? 0)) : voucher.use_end_at,
  used_at: null,
  created_at: stamp(now),
});
