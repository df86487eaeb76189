import { stamp } from '../city/dates';
import { word } from '../city/save';
import { salesNow } from '../city/shop-view';
import { said } from '../city/words';
import type { AskedQuestion } from './book';
import { invalid, refuse, routes, signedIn, type Ask } from './context';
import { isNewRoom } from './live';
import { isRepeated, noteMove } from './moves';
import { perLanguage } from './order-record';
import { contact } from './people';
import { theirQuestion } from './rights';

function view(ask: Ask, question: AskedQuestion) {
  const { people, shops } = ask.city;
  const shop = shops.get(question.shop_id)!;
  const owner = people.get(shop.user_id);
  const buyer = people.get(question.user_id);
  return {
    ...question,
    display_id: `#${question.id}`,
    buyer: buyer ? contact(buyer) : null,
    shop_name_locale_messages: perLanguage((locale) => said(shop, 'name', locale)),
    shop: {
      id: shop.id,
      name: said(shop, 'name', ask.locale),
      user_id: shop.user_id,
      master_user_id: shop.master_user_id,
      thumb_url: shop.thumb_url,
      reply_time: shop.reply_time,
      calling_code: shop.calling_code,
      telephone: shop.telephone,
      owner: owner ? contact(owner) : null,
    },
  };
}

export const questions = routes({
  'GET /questions/:id': (ask) => view(ask, theirQuestion(ask)),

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
    const shop = ask.city.shops.get(word(ask.body['shop_id']));
    const comment = word(ask.body['comment']).trim().slice(0, 1000);
    const { room_id } = ask.body;
    const known = ask.book.questions.of(user.id).find((one) => one.room_id === room_id);
    if (known) return view(ask, known);
    if (!shop || !comment || !isNewRoom(ask, room_id)) throw refuse(422, invalid);
    const at = stamp(ask.now);
    const question = ask.book.questions.add({
      user_id: user.id,
      shop_id: shop.id,
      room_id,
      comment,
      status: 1,
      reply_time: null,
      timestamp: ask.now.getTime(),
      created_at: at,
      updated_at: at,
    });
    return view(ask, question);
  },

  'POST /questions/place-order-notification/:id': (ask) => {
    const { id, shop_id, room_id, comment } = theirQuestion(ask, ['customer']);
    const path = `/chats/${room_id}/questions/${id}`;
    ask.book.push(ask.city.shops.get(shop_id)!.user_id, { title: signedIn(ask).name, message: comment, path });
    return { id, shop_id };
  },

  'PUT /questions/:id/change-status': (ask) => {
    const question = theirQuestion(ask);
    const status = Number(word(ask.body['target_status']) || NaN);
    if (isRepeated(ask, question, status)) return view(ask, question);
    if (question.status !== 1 || (status !== 0 && status !== 2)) throw refuse(422, invalid);
    noteMove(ask, question);
    return view(ask, ask.book.questions.change(question, { status, updated_at: stamp(ask.now) }));
  },

  'PUT /questions/:id/reply-time': (ask) => {
    const question = theirQuestion(ask, ['shop']);
    const reply_time = question.reply_time ?? Math.round((ask.now.getTime() - question.timestamp) / 1000);
    return { reply_time: ask.book.questions.change(question, { reply_time }).reply_time };
  },
});
