import { Order } from '@/core/records/order';
import { Shop } from '@/core/records/shop';
import { User } from '@/core/records/user';
import { normalize } from '@/core/records/normalize';
import { serverNow } from '@/core/server-now';

import { ChatActivity, ChatMessage, RealtimeDeliveryOrder, RealtimeOrder, RealtimeQuestion } from './records';

// The database keeps neither empty lists nor null, older copies hold some numbers as text, and people may write anything
// there. Records pass here as they arrive, so that everybody else can rely on their types.

const names = { ko: '', en: '', vi: '', ja: '', zh: '', th: '' };
const chatActivity = { last_message: '' };
const order = {
  ...new Order(),
  status_options: [{ label: '', icon: '' }],
  currency: '',
  order_label: '',
  shop_name_locale_messages: names,
  items_locale_messages: names,
  items_name_locale_messages: names,
  chatActivity,
};
const question = { shop: new Shop(), buyer: new User(), shop_name_locale_messages: names, chatActivity };
const job = { shop: new Shop(), agency: { owner: new User() }, worker: new User(), order, chatActivity };
const activity = { shop_name: '', last_message: '', to_users: [] };
const message = { user_name: '', message: '', translated_text: '', me_translated_text: '' };

const isRecord = (value: unknown): value is Record<string, unknown> =>
  typeof value === 'object' && value !== null && !Array.isArray(value);

/** Gives a record the lists that its model has, and makes its parts such as the model's are. */
function like<T extends object>(model: object, record: T): T {
  const parts = record as Record<string, string | object | null>;
  for (const [name, part] of Object.entries(model)) {
    const value = parts[name] ?? undefined;
    if (Array.isArray(part)) {
      const entries = Array.isArray(value) ? value.filter((entry) => entry !== null) : [];
      parts[name] = part.length ? entries.filter(isRecord).map((entry) => like(part[0] as object, entry)) : entries;
    } else if (isRecord(part) && value !== undefined) parts[name] = isRecord(value) ? like(part, value) : null;
    else if (typeof part === 'string' && value !== undefined)
      parts[name] = typeof value === 'object' ? '' : String(value);
  }
  return record;
}

export function wholeOrder(record: RealtimeOrder): RealtimeOrder {
  const { ship, shop, worker = null, ...rest } = like(order, record);
  return normalize({ ...rest, ship: ship ?? {}, shop: shop ?? ({} as Shop), worker });
}

export const wholeQuestion = (record: RealtimeQuestion) => normalize(like(question, record));
export const wholeDeliveryOrder = (record: RealtimeDeliveryOrder) => normalize(like(job, record));
export const wholeActivity = (record: ChatActivity) => normalize(like(activity, record));

const day = 86_400_000;

/** The server stamps what is written, but its writer may put anything over that. A time that can't be is 0. */
export function wholeMessage(record: ChatMessage): ChatMessage {
  const time = Number(record.timestamp);
  return { ...like(message, record), timestamp: time > 0 && time < serverNow() + day ? time : 0 };
}
