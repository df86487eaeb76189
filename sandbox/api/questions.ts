import { stamp } from '../city/dates';
import { canEdit } from '../city/product-view';
import { salesNow } from '../city/shop-view';
import { said } from '../city/words';
import type { AskedQuestion } from './book';
import { invalid, refuse, routes, signedIn, type Ask } from './context';
import { publicUser } from './people';

function view(ask: Ask, question: AskedQuestion) {
  const { people, shops } = ask.city;
  const shop = shops.get(question.shop_id)!;
  const owner = people.get(shop.user_id);
  const buyer = people.get(question.user_id);
  return {
    ...question,
    buyer: buyer && publicUser(ask, buyer),
    shop: {
      id: shop.id,
      name: said(shop, 'name', ask.locale),
      user_id: shop.user_id,
      master_user_id: shop.master_user_id,
      thumb_url: shop.thumb_url,
      owner: owner && publicUser(ask, owner),
    },
  };
}

function theirs(ask: Ask): AskedQuestion {
  const user = signedIn(ask);
  const question = ask.book.questions.get(ask.params['id']);
  const shop = ask.city.shops.get(question?.shop_id);
  if (!question || !shop) throw refuse(404, 'Not found.');
  if (question.user_id !== user.id && !canEdit(shop, ask)) throw refuse(403, 'This action is unauthorized.');
  return question;
}

export const questions = routes({
  'GET /questions/:id': (ask) => view(ask, theirs(ask)),

  'GET /questions/shops/:id/checkout-info': (ask) => {
    const shop = ask.city.shops.get(ask.params['id']);
    if (!shop) throw refuse(404, 'Not found.');
    const owner = ask.city.people.get(shop.user_id);
    return {
      owner_id: shop.user_id,
      owner_name: owner?.name ?? '',
      owner_avatar_url: owner?.avatar_url ?? '',
      shop_name: said(shop, 'name', ask.locale),
      shop_description: said(shop, 'description', ask.locale),
      is_delay: shop.reply_time > 600,
      no_partner: !shop.is_partner,
      no_sale: !salesNow(shop, ask.now).is_order,
    };
  },

  'POST /questions/place-order': (ask) => {
    const user = signedIn(ask);
    const { shop_id, comment, room_id } = ask.body;
    const shop = ask.city.shops.get(shop_id as string);
    if (!shop || typeof comment !== 'string' || !comment || typeof room_id !== 'string') throw refuse(422, invalid);
    const at = stamp(ask.now);
    const question = ask.book.questions.add({
      user_id: user.id,
      shop_id: shop.id,
      room_id,
      comment,
      status: 1,
      reply_time: null,
      created_at: at,
      updated_at: at,
    });
    return view(ask, question);
  },

  'POST /questions/place-order-notification/:id': (ask) => {
    const { id, shop_id, room_id, comment } = theirs(ask);
    const path = `/chats/${room_id}/questions/${id}`;
    ask.book.push(ask.city.shops.get(shop_id)!.user_id, { title: signedIn(ask).name, message: comment, path });
    return { id, shop_id };
  },

  'PUT /questions/:id/change-status': (ask) => {
    const question = theirs(ask);
    const status = Number(ask.body['target_status']);
    if (question.status !== 1 || (status !== 0 && status !== 2)) throw refuse(422, invalid);
    return view(ask, ask.book.questions.change(question, { status, updated_at: stamp(ask.now) }));
  },

  'PUT /questions/:id/reply-time': (ask) => {
    const question = theirs(ask);
    const asked = new Date(`${question.created_at.replace(' ', 'T')}+07:00`).getTime();
    const reply_time = question.reply_time ?? Math.round((ask.now.getTime() - asked) / 1000);
    return { reply_time: ask.book.questions.change(question, { reply_time }).reply_time };
  },
});
