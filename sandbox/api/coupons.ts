import type { IssuedVoucher, Voucher } from '../city/records';
import { canTake, isPast, openVouchers } from '../city/shop-view';
import { issued } from '../city/vouchers';
import { said } from '../city/words';
import { paged } from './resource';
import { refuse, routes, signedIn, type Ask } from './context';

const view = (voucher: Voucher, { locale }: Ask) => ({
  id: voucher.id,
  name: said(voucher, 'name', locale),
  price: voucher.price,
  currency: voucher.currency,
  limit_price: voucher.limit_price,
  use_end_at: voucher.use_end_at,
  disabled: voucher.disabled,
});

export const isUsable = ({ used_at, use_start_at, use_end_at }: IssuedVoucher, now: Date): boolean =>
  !used_at &&
  (!use_start_at || Date.parse(`${use_start_at.replace(' ', 'T')}+07:00`) <= now.getTime()) &&
  !isPast(use_end_at, now);

/** The vouchers that this person can still use, newest first. */
export function usableVouchers(ask: Ask): { issued: IssuedVoucher; voucher: Voucher }[] {
  const { city, user, now } = ask;
  if (!user) return [];
  return city.issuedVouchers
    .of(user.id)
    .reverse()
    .flatMap((issued) => {
      const voucher = city.vouchers.get(issued.voucher_id);
      return voucher && isUsable(issued, now) ? [{ issued, voucher }] : [];
    });
}

export function issueVoucher({ city, now }: Ask, userId: number, voucher: Voucher): void {
  if (city.issuedVouchers.of(userId).some((issued) => issued.voucher_id === voucher.id)) {
    throw refuse(422, '이미 받은 쿠폰입니다');
  }
  city.issuedVouchers.add({ ...issued(voucher, now), user_id: userId });
}

export const coupons = routes({
  'GET /coupons/shops/:shop_id/shop_coupons': (ask) => {
    const { city, user, now } = ask;
    const shop = city.shops.get(ask.params['shop_id']);
    if (!shop) throw refuse(404, 'Not found.');
    const held = new Set(user ? city.issuedVouchers.of(user.id).map(({ voucher_id }) => voucher_id) : []);
    return {
      shop_coupons: openVouchers(city, shop, now).map((voucher) => ({
        ...view(voucher, ask),
        downloaded: held.has(voucher.id),
      })),
    };
  },

  'POST /coupons/:id/download': (ask) => {
    const user = signedIn(ask);
    const voucher = ask.city.vouchers.get(ask.params['id']);
    if (!voucher || !canTake(voucher, ask.now)) {
      throw refuse(422, '받을 수 없는 쿠폰입니다');
    }
    issueVoucher(ask, user.id, voucher);
    return {};
  },

  'POST /coupon-by-code/:code': (ask) => {
    const user = signedIn(ask);
    const code = ask.params['code']?.trim().toUpperCase();
    const voucher = ask.city.vouchers.all().find((one) => one.code && one.code === code);
    if (!voucher || voucher.disabled || voucher.is_deleted || isPast(voucher.use_end_at, ask.now))
      throw refuse(422, '쿠폰 번호를 확인해주세요');
    issueVoucher(ask, user.id, voucher);
    return {};
  },

  'GET /users/my/coupons': (ask) => {
    signedIn(ask);
    const rows = usableVouchers(ask).map(({ issued, voucher }) => {
      const shop = ask.city.shops.get(voucher.shop_id);
      return {
        ...view(voucher, ask),
        id: issued.id,
        use_end_at: issued.use_end_at,
        shop_id: voucher.shop_id,
        ...(shop && { shop: { id: shop.id, name: said(shop, 'name', ask.locale) } }),
      };
    });
    return paged(rows, ask.query);
  },
});
