import { ids } from '../city/people';
import { list, word } from '../city/save';
import { byMachine, compose, locales } from '../city/words';
import type { PlacedOrder } from './tables';
import { invalid, refuse, routes, signedIn, type RequestContext } from './context';
import { mayEnter } from './live';
import { fileTodo } from './manage-todos';
import { lineRow, orderRecord, writtenOut } from './order-record';
import { runsShop, theirJob, theirOrder, theirQuestion } from './rights';
import { noteOn } from './shop-customers';
import { isSentence, say } from './texts';

const text = (value: unknown): string => {
  const found = word(value);
  if (!found.trim()) throw refuse(422, invalid);
  return found;
};

const brief = (value: unknown) => word(value).replace(/\s+/g, ' ').slice(0, 300);

/** Words that suggest dealing outside Tovelo. */
const inspected = ['zalo', 'kakao id', '카톡 아이디', '계좌 이체 할인', 'chuyển khoản trực tiếp'];

const escaped = (text: string) => text.replace(/&/g, '&amp;').replace(/</g, '&lt;').replace(/"/g, '&quot;');

/** The order as its room shows it: dishes, payment and request lead on to more. */
function placedMessage(context: RequestContext, order: PlacedOrder): string {
  const { comment, payment_method: method } = order;
  const links = [
    ...order.items.map((line) => [lineRow(context, line).product?.name ?? '', `openItem(${line.id}, event)`]),
    [isSentence(method) ? say(method, context.locale) : '', `openOrderInvoice(${JSON.stringify(method)}, null, event)`],
    [comment, `openTranslate(${JSON.stringify(comment)}, event)`],
  ];
  let message = '';
  let rest = escaped(writtenOut(context, order, context.locale));
  // Each is looked for after the last one, or a request such as "cash" would be found inside the link to the payment.
  for (const [text, call] of links.map((link) => link.map(escaped))) {
    const start = rest.indexOf(text);
    if (!text || start < 0) continue;
    message += `${rest.slice(0, start)}<a href="#" onclick="ChatPage.${call}">${text}</a>`;
    rest = rest.slice(start + text.length);
  }
  return message + rest;
}

/** The order that a room is about, with its ready-made texts, and what the shop knows about its customer. */
function roomPage(context: RequestContext) {
  const { type, type_id: id } = context.params;
  const at = { ...context, params: { ...context.params, id } };
  const customerOf = (userId: number, shopId: number) =>
    runsShop(context.city.shops.get(shopId), signedIn(context)) ? noteOn(context.tables, shopId, userId) : null;
  if (type === 'questions') {
    const { user_id, shop_id } = theirQuestion(at);
    return { order: null, shop_customer: customerOf(user_id, shop_id) };
  }
  const order = type === 'delivery_orders' ? context.tables.orders.get(theirJob(at).order_id)! : theirOrder(at);
  return {
    order: { ...orderRecord(context, order), place_order_message: placedMessage(context, order) },
    shop_customer: customerOf(order.user_id, order.shop_id),
  };
}

/** The shop about whose order, question or delivery people talk. */
const shopIn = ({ tables }: RequestContext, type = '', id = ''): number | null => {
  const records = type === 'questions' ? tables.questions : type === 'delivery_orders' ? tables.jobs : tables.orders;
  return records.get(id)?.shop_id ?? null;
};

/** App info, error reports, flagged words and translations. */
export const messages = routes({
  'GET /app-infos/tovelo': () => ({ version: '1.0.0', is_app_review: false }),

  'POST /bug-reports': ({ body }) => {
    console.warn('bug report:', brief(body['category']), brief(body['description']));
    return {};
  },
  'POST /client-errors': ({ body }) => {
    console.warn('client error:', brief(body['code']), brief(body['message']));
    return {};
  },

  'GET /chat-transaction-page/:type/:type_id/index': roomPage,
  'GET /inspection-words-all': (context) => {
    signedIn(context);
    return inspected;
  },
  'POST /inspection-notification': (context) => {
    const [room, type, id] = ['room_id', 'type', 'type_id'].map((name) => word(context.body[name]));
    const { id: sender, name } = signedIn(context);
    if (!mayEnter(context, room, sender)) throw refuse(403, 'This action is unauthorized.');
    const path = ['/chats', room, type, id].filter(Boolean).join('/');
    const message = text(context.body['message']).slice(0, 500);
    context.tables.push(ids.manager, { title: name, message, path });
    fileTodo(context, 'inspection-word', name, {
      user_id: sender,
      shop_id: shopIn(context, type, id),
      description: compose(() => message),
      redirect_path: path,
    });
    return {};
  },

  'POST /translate': ({ body, locale }) => ({ translated_text: byMachine(text(body['source_text']), locale) }),
  'POST /translate/shop-comments/:id': ({ body, city, locale, params }) => {
    const review = city.reviews.get(params['id']);
    return { translated_text: review?.translations[locale] ?? byMachine(text(body['source_text']), locale) };
  },
  'POST /translate-multi': ({ body }) => {
    const others = locales.filter((to) => to !== 'ko');
    return Object.fromEntries(
      list(body['sources'])
        .filter(({ column }) => word(column))
        .map(({ column, text: source }) => [
          word(column),
          Object.fromEntries(others.map((to) => [to, byMachine(text(source), to)])),
        ]),
    );
  },
});
