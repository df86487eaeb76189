import type { Promotion } from '../city/records';
import { issueVoucher } from './coupons';
import { paged } from './resource';
import { refuse, routes, signedIn, type Ask } from './context';

const row = (promotion: Promotion, { locale }: Ask) => ({
  id: promotion.id,
  title: promotion.title[locale],
  thumb_url: promotion.thumb_url,
  created_at: promotion.created_at,
});

function asked({ city, params }: Ask): Promotion {
  const promotion = city.promotions.get(params['id']);
  if (!promotion) throw refuse(404, 'Not found.');
  return promotion;
}

export const promotions = routes({
  'GET /promotions': (ask) =>
    paged(
      ask.city.promotions
        .all()
        .reverse()
        .map((promotion) => row(promotion, ask)),
      ask.query,
    ),

  'GET /promotions/:id': (ask) => {
    const promotion = asked(ask);
    return { ...row(promotion, ask), files: promotion.files, description: promotion.description[ask.locale] };
  },

  'GET /promotions/:id/desc-buttons/:button': (ask) => {
    const button = asked(ask).buttons.find(({ id }) => String(id) === ask.params['button']);
    return button ? { promotion_desc_button: button } : {};
  },

  'POST /promotions/:id/desc-buttons/:button/action': (ask) => {
    const promotion = asked(ask);
    const user = signedIn(ask);
    const voucher = ask.city.vouchers.get(promotion.voucher_id);
    if (!voucher || !promotion.buttons.some(({ id }) => String(id) === ask.params['button'])) {
      throw refuse(404, 'Not found.');
    }
    issueVoucher(ask, user.id, voucher);
    return {};
  },
});
