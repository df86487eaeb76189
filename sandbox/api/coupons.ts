import type { IssuedVoucher, Voucher } from '../city/records';
import { canTake, isPast, openVouchers } from '../city/shop-view';
import { issued } from '../city/vouchers';
import { said } from '../city/words';
import { paged } from './resource';
import { refuse, routes, signedIn, type RequestContext } from './context';

const view = (voucher: Voucher, { locale }: RequestContext) => ({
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
export function usableVouchers(context: RequestContext): { issued: IssuedVoucher; voucher: Voucher }[] {
  const { city, user, now } = context;
  if (!user) return [];
  return city.issuedVouchers
    .of(user.id)
    .reverse()
    .flatMap((issued) => {
      const voucher = city.vouchers.get(issued.voucher_id);
      return voucher && isUsable(issued, now) ? [{ issued, voucher }] : [];
    });
}

export function issueVoucher({ city, now }: RequestContext, userId: number, voucher: Voucher): void {
  if (city.issuedVouchers.of(userId).some((issued) => issued.voucher_id === voucher.id)) {
    throw refuse(422, '이미 받은 쿠폰입니다');
  }
  city.issuedVouchers.add({ ...issued(voucher, now), user_id: userId });
}

export const coupons = routes({
  'GET /coupons/shops/:shop_id/shop_coupons': (context) => {
    const { city, user, now } = context;
    const shop = city.shops.get(context.params['shop_id']);
    if (!shop) throw refuse(404, 'Not found.');
    const held = new Set(user ? city.issuedVouchers.of(user.id).map(({ voucher_id }) => voucher_id) : []);
    return {
      shop_coupons: openVouchers(city, shop, now).map((voucher) => ({
        ...view(voucher, context),
        downloaded: held.has(voucher.id),
      })),
    };
  },

  'POST /coupons/:id/download': (context) => {
    const user = signedIn(context);
    const voucher = context.city.vouchers.get(context.params['id']);
    if (!voucher || !canTake(voucher, context.now)) {
      throw refuse(422, '받을 수 없는 쿠폰입니다');
    }
    issueVoucher(context, user.id, voucher);
    return {};
  },

  'POST /coupon-by-code/:code': (context) => {
    const user = signedIn(context);
    const code = context.params['code']?.trim().toUpperCase();
    const voucher = context.city.vouchers.all().find((one) => one.code && one.code === code);
    if (!voucher || voucher.disabled || voucher.is_deleted || isPast(voucher.use_end_at, context.now))
      throw refuse(422, '쿠폰 번호를 확인해주세요');
    issueVoucher(context, user.id, voucher);
    return {};
  },

  'GET /users/my/coupons': (context) => {
    signedIn(context);
    const rows = usableVouchers(context).map(({ issued, voucher }) => {
      const shop = context.city.shops.get(voucher.shop_id);
      return {
        ...view(voucher, context),
        id: issued.id,
        use_end_at: issued.use_end_at,
        shop_id: voucher.shop_id,
        ...(shop && { shop: { id: shop.id, name: said(shop, 'name', context.locale) } }),
      };
    });
    return paged(rows, context.query);
  },
});
