import type { Promotion } from '../city/records';
import { issueVoucher } from './coupons';
import { paged } from './resource';
import { refuse, routes, signedIn, type RequestContext } from './context';

const row = (promotion: Promotion, { locale }: RequestContext) => ({
  id: promotion.id,
  title: promotion.title[locale],
  thumb_url: promotion.thumb_url,
  created_at: promotion.created_at,
});

function asked({ city, params }: RequestContext): Promotion {
  const promotion = city.promotions.get(params['id']);
  if (!promotion) throw refuse(404, 'Not found.');
  return promotion;
}

export const promotions = routes({
  'GET /promotions': (context) =>
    paged(
      context.city.promotions
        .all()
        .reverse()
        .map((promotion) => row(promotion, context)),
      context.query,
    ),

  'GET /promotions/:id': (context) => {
    const promotion = asked(context);
    return { ...row(promotion, context), files: promotion.files, description: promotion.description[context.locale] };
  },

  'GET /promotions/:id/desc-buttons/:button': (context) => {
    const button = asked(context).buttons.find(({ id }) => String(id) === context.params['button']);
    return button ? { promotion_desc_button: button } : {};
  },

  'POST /promotions/:id/desc-buttons/:button/action': (context) => {
    const promotion = asked(context);
    const user = signedIn(context);
    const voucher = context.city.vouchers.get(promotion.voucher_id);
    if (!voucher || !promotion.buttons.some(({ id }) => String(id) === context.params['button'])) {
      throw refuse(404, 'Not found.');
    }
    issueVoucher(context, user.id, voucher);
    return {};
  },
});
