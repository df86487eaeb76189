import { stamp } from '../city/dates';
import type { Text } from '../city/records';
import { list, record, word } from '../city/save';
import { locales, text } from '../city/words';
import type { Tables, Notification } from './tables';
import { refuse, routes, signedIn, type RequestContext } from './context';
import { isMember, isRoom } from './live';
import { paged } from './resource';

/** The notifications that every new account has. */
const greetings: [message: Text, detail: Text][] = [
  [
    '가입을 환영해요 | Welcome to Tovelo | Chào mừng bạn đến với Tovelo | Toveloへようこそ | 欢迎来到 Tovelo | ยินดีต้อนรับสู่ Tovelo',
    '주변 가게를 둘러보고, 주문한 뒤에는 채팅으로 가게와 바로 이야기하세요. | Look around the shops near you. Once you have ordered, talk to the shop in the chat. | Khám phá các quán quanh bạn. Đặt món xong, bạn có thể trò chuyện ngay với quán. | 近くのお店を見てみましょう。ご注文後はチャットでお店と直接話せます。 | 逛逛附近的店铺，下单后可直接与商家聊天。 | ลองดูร้านใกล้คุณ สั่งแล้วแชตกับร้านได้ทันที',
  ],
  [
    '리뷰를 쓰면 포인트가 쌓여요 | Reviews earn you points | Viết đánh giá để nhận điểm | レビューでポイントがたまります | 写评价赚积分 | เขียนรีวิวรับแต้ม',
    '주문 후 3일 안에 리뷰를 남기면 가게와 등급에 따라 포인트를 드려요. | Review an order within three days and get points from the shop and for your level. | Đánh giá đơn hàng trong vòng ba ngày để nhận điểm từ quán và theo hạng của bạn. | ご注文から3日以内のレビューで、お店とランクに応じたポイントがもらえます。 | 下单后三天内评价，可获得商家积分和等级积分。 | รีวิวภายในสามวันหลังสั่ง รับแต้มจากร้านและตามระดับของคุณ',
  ],
].map(([message = '', detail = '']) => [text(message.split(' | ')), text(detail.split(' | '))]);

export function greet(tables: Tables, userId: number, now = new Date()): void {
  for (const [message, detail] of greetings) {
    tables.notifications.add({ user_id: userId, message, detail, created_at: stamp(now), read_at: null });
  }
}

const view = ({ id, message, detail, created_at, read_at }: Notification, { locale }: RequestContext) => ({
  id,
  data: { message: message[locale], detail: `<p>${detail[locale]}</p>` },
  created_at,
  read_at,
});

/** Notifications, and the devices that get them as pushes. */
export const notifications = routes({
  'GET /user-notifications-table': (context) => {
    const { data, ...rest } = paged(context.tables.notifications.of(signedIn(context).id).reverse(), context.query);
    return { data: data.map((one) => view(one, context)), ...rest };
  },
  'GET /user-notification/:id': (context) => {
    const { id } = signedIn(context);
    const found = context.tables.notifications.get(context.params['id']);
    if (found?.user_id !== id) throw refuse(404, 'Not found.');
    return view(context.tables.notifications.change(found, { read_at: found.read_at ?? stamp(context.now) }), context);
  },
  'PUT /mark-user-notifications': (context) => {
    const { notifications } = context.tables;
    for (const one of notifications.of(signedIn(context).id)) {
      notifications.change(one, { read_at: one.read_at ?? stamp(context.now) });
    }
    return {};
  },

  /** Guests have devices, too. One that somebody else signs in on is theirs from then on. */
  'POST /devices-with-push-token': ({ tables, user, body, request, now }) => {
    const locale = locales.find((one) => one === body['locale']);
    const token = word(body['token']);
    if (!token || token.length > 500) return {};
    const known = tables.devices.get(token);
    tables.devices.set(token, {
      token,
      user_id: user?.id,
      platform: word(body['platform']),
      app_version: word(body['app_version']),
      user_agent: request.headers['user-agent'] ?? '',
      disabled_push: known?.user_id === user?.id && !!known?.disabled_push,
      ...(locale && { locale }),
      created_at: stamp(now),
    });
    return {};
  },
  'GET /users/:id/tokens': (context) => {
    const { id } = signedIn(context);
    if (String(id) !== context.params['id']) throw refuse(403, 'This action is unauthorized.');
    return [...context.tables.devices.values()].filter(({ user_id }) => user_id === id);
  },
  'PUT /user/disabled-push/:token': (context) => {
    const { id } = signedIn(context);
    const device = context.tables.devices.get(context.params['token'] ?? '');
    if (device?.user_id !== id) throw refuse(404, 'Not found.');
    device.disabled_push = context.body['disabled_push'] === true;
    return {};
  },
  'POST /notifications/delete-push-token': (context) => {
    const { id } = signedIn(context);
    const token = word(context.body['push_token']);
    if (context.tables.devices.get(token)?.user_id === id) context.tables.devices.delete(token);
    return {};
  },
  'POST /notifications/clear-badge': (context) => {
    signedIn(context);
    return {};
  },

  /** Sends a message as a push to the other members of its room, whoever else is named. */
  'POST /notifications/chat-message': (context) => {
    const sender = signedIn(context);
    const { chat_users, chat_message } = context.body;
    const [room, type, uid] = [context.body['room_id'], context.body['type'], context.body['uid']].map(word);
    if (!isRoom(room)) return {};
    const path = ['/chats', room, ...(type && type !== 'normal' ? [type, uid] : [])].join('/');
    const message = word(record(chat_message)['message']).slice(0, 500);
    if (!isMember(context, room, sender.id)) return {};
    for (const id of list(chat_users)
      .slice(0, 50)
      .map((user) => Number(word(user['id'])))) {
      if (isMember(context, room, id)) context.tables.push(id, { title: sender.name, message, path });
    }
    return {};
  },
});
