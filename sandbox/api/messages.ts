import type { Locale } from '../../src/app/core/records/common';
import { stamp } from '../city/dates';
import { locales } from '../city/words';
import { invalid, refuse, routes, signedIn, type Ask } from './context';
import { paged } from './resource';

const text = (value: unknown): string => {
  if (typeof value !== 'string' || !value.trim()) throw refuse(422, invalid);
  return value;
};

/** No machine translates here; the answer says for whom it would. */
const translated = (source: string, to: Locale) => `[${to}] ${source}`;

const notification = ({
  id,
  message,
  detail,
  created_at,
  read_at,
}: Ask['book']['notifications'] extends { all(): (infer N)[] } ? N : never) => ({
  id,
  data: { message, detail },
  created_at,
  read_at,
});

/** What people and devices are told, and what they tell the operator. */
export const messages = routes({
  'GET /app-infos/tovelo': () => ({ version: '1.0.0', is_app_review: false }),

  'POST /bug-reports': ({ body }) => {
    console.warn('bug report:', body['category'], body['description']);
    return {};
  },
  'POST /client-errors': ({ body }) => {
    console.warn('client error:', body['code'] ?? '', body['message'] ?? '');
    return {};
  },

  'POST /devices-with-push-token': ({ book, user, body, request, now }) => {
    const token = String(body['token'] ?? '');
    if (token) {
      book.devices.set(token, {
        token,
        user_id: user?.id,
        platform: String(body['platform'] ?? ''),
        app_version: String(body['app_version'] ?? ''),
        user_agent: request.headers['user-agent'] ?? '',
        disabled_push: book.devices.get(token)?.disabled_push ?? false,
        created_at: stamp(now),
      });
    }
    return {};
  },
  'GET /users/:id/tokens': (ask) => {
    const { id } = signedIn(ask);
    if (String(id) !== ask.params['id']) throw refuse(403, 'This action is unauthorized.');
    return [...ask.book.devices.values()].filter(({ user_id }) => user_id === id);
  },
  'PUT /user/disabled-push/:token': (ask) => {
    const { id } = signedIn(ask);
    const device = ask.book.devices.get(ask.params['token'] ?? '');
    if (device?.user_id !== id) throw refuse(404, 'Not found.');
    device.disabled_push = ask.body['disabled_push'] === true;
    return {};
  },
  'POST /notifications/delete-push-token': (ask) => {
    const { id } = signedIn(ask);
    const token = String(ask.body['push_token']);
    if (ask.book.devices.get(token)?.user_id === id) ask.book.devices.delete(token);
    return {};
  },
  'POST /notifications/clear-badge': (ask) => {
    signedIn(ask);
    return {};
  },
  'POST /notifications/chat-message': (ask) => {
    const sender = signedIn(ask);
    const { room_id, chat_users, chat_message, type, uid } = ask.body;
    const path =
      type && type !== 'normal'
        ? `/chats/${room_id as string}/${type as string}/${uid as string}`
        : `/chats/${room_id as string}`;
    const message = (chat_message as { message?: string } | undefined)?.message;
    for (const { id } of Array.isArray(chat_users) ? (chat_users as { id: number }[]) : []) {
      ask.book.push(Number(id), { title: sender.name, message: text(message), path });
    }
    return {};
  },

  'GET /user-notifications-table': (ask) => {
    const { data, ...rest } = paged(ask.book.notifications.of(signedIn(ask).id).reverse(), ask.query);
    return { data: data.map(notification), ...rest };
  },
  'GET /user-notification/:id': (ask) => {
    const { id } = signedIn(ask);
    const found = ask.book.notifications.get(ask.params['id']);
    if (found?.user_id !== id) throw refuse(404, 'Not found.');
    return notification(ask.book.notifications.change(found, { read_at: found.read_at ?? stamp(ask.now) }));
  },
  'PUT /mark-user-notifications': (ask) => {
    const { notifications } = ask.book;
    for (const one of notifications.of(signedIn(ask).id)) {
      notifications.change(one, { read_at: one.read_at ?? stamp(ask.now) });
    }
    return {};
  },

  'POST /translate': ({ body, locale }) => ({ translated_text: translated(text(body['source_text']), locale) }),
  'POST /translate/shop-comments/:id': ({ body, city, locale, params }) => {
    const review = city.reviews.get(params['id']);
    return { translated_text: review?.translations[locale] ?? translated(text(body['source_text']), locale) };
  },
  'POST /translate-multi': ({ body }) => {
    const sources = Array.isArray(body['sources']) ? (body['sources'] as { column: string; text: string }[]) : [];
    return Object.fromEntries(
      sources.map(({ column, text: source }) => [
        column,
        Object.fromEntries(locales.filter((to) => to !== 'ko').map((to) => [to, translated(source, to)])),
      ]),
    );
  },

  'POST /app-events': () => ({}),
  'GET /app-events': (ask) => {
    signedIn(ask);
    return paged([], ask.query);
  },

  'GET /contact/index': ({ city, locale }) => ({
    app_contacts: [
      { name: 'hello@tovelo.test', sub_name: '이메일', type: 'mailto', value: 'hello@tovelo.test' },
      { name: '+84 90 511 2207', sub_name: '전화', type: 'tel', value: '84905112207' },
    ],
    often_notices: city.notices
      .of('user')
      .map(({ id, title, created_at }) => ({ id, title: title[locale], created_at })),
  }),
  'POST /contacts': (ask) => {
    signedIn(ask);
    text(ask.body['description']);
    return {};
  },
});
