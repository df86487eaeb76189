import { stamp } from '../city/dates';
import { word } from '../city/save';
import { salesNow } from '../city/shop-view';
import { said } from '../city/words';
import type { AskedQuestion } from './tables';
import { invalid, refuse, routes, signedIn, type RequestContext } from './context';
import { isNewRoom } from './live';
import { isRepeated, noteMove } from './moves';
import { perLanguage } from './order-record';
import { contact } from './people';
import { theirQuestion } from './rights';

function view(context: RequestContext, question: AskedQuestion) {
  const { people, shops } = context.city;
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
      name: said(shop, 'name', context.locale),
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
  'GET /questions/:id': (context) => view(context, theirQuestion(context)),

  'GET /questions/shops/:id/checkout-info': (context) => {
    const shop = context.city.shops.get(context.params['id']);
    if (!shop) throw refuse(404, 'Not found.');
    const owner = context.city.people.get(shop.user_id);
    return {
      owner_id: shop.user_id,
      owner_name: owner?.name ?? '',
      owner_avatar_url: owner?.avatar_url ?? '',
      shop_name: said(shop, 'name', context.locale),
      shop_description: said(shop, 'description', context.locale),
      is_delay: shop.reply_time > 600,
      no_partner: !shop.is_partner,
      no_sale: !salesNow(shop, context.now).is_order,
    };
  },

  'POST /questions/place-order': (context) => {
    const user = signedIn(context);
    const shop = context.city.shops.get(word(context.body['shop_id']));
    const comment = word(context.body['comment']).trim().slice(0, 1000);
    const { room_id } = context.body;
    const known = context.tables.questions.of(user.id).find((one) => one.room_id === room_id);
    if (known) return view(context, known);
    if (!shop || !comment || !isNewRoom(context, room_id)) throw refuse(422, invalid);
    const at = stamp(context.now);
    const question = context.tables.questions.add({
      user_id: user.id,
      shop_id: shop.id,
      room_id,
      comment,
      status: 1,
      reply_time: null,
      timestamp: context.now.getTime(),
      created_at: at,
      updated_at: at,
    });
    return view(context, question);
  },

  'POST /questions/place-order-notification/:id': (context) => {
    const { id, shop_id, room_id, comment } = theirQuestion(context, ['customer']);
    const path = `/chats/${room_id}/questions/${id}`;
    context.tables.push(context.city.shops.get(shop_id)!.user_id, {
      title: signedIn(context).name,
      message: comment,
      path,
    });
    return { id, shop_id };
  },

  'PUT /questions/:id/change-status': (context) => {
    const question = theirQuestion(context);
    const status = Number(word(context.body['target_status']) || NaN);
    if (isRepeated(context, question, status)) return view(context, question);
    if (question.status !== 1 || (status !== 0 && status !== 2)) throw refuse(422, invalid);
    noteMove(context, question);
    return view(context, context.tables.questions.change(question, { status, updated_at: stamp(context.now) }));
  },

  'PUT /questions/:id/reply-time': (context) => {
    const question = theirQuestion(context, ['shop']);
    const reply_time = question.reply_time ?? Math.round((context.now.getTime() - question.timestamp) / 1000);
    return { reply_time: context.tables.questions.change(question, { reply_time }).reply_time };
  },
});
