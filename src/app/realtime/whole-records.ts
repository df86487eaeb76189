import { Shop } from '@/core/records/shop';
import { User } from '@/core/records/user';
import { normalize } from '@/core/records/normalize';
import { serverNow } from '@/core/server-now';

import { ChatActivity, ChatMessage, RealtimeDeliveryOrder, RealtimeOrder, RealtimeQuestion } from './records';

// Older copies hold some numbers as text, and people may write anything into the database. Records pass here as they
// arrive, so that everybody else can rely on their types.

const names = { ko: '', en: '', vi: '', ja: '', zh: '', th: '' };
const chatActivity = { last_message: '' };
const shop = new Shop();
const user = new User();
const order = {
  items: [],
  ecount_items: [],
  locale_items: [],
  without_pending_invoices: [],
  status_options: [{ label: '', icon: '' }],
  status_message_options: [],
  ship: { buyer: user },
  shop,
  worker: user,
  currency: '',
  order_label: '',
  shop_name_locale_messages: names,
  items_locale_messages: names,
  items_name_locale_messages: names,
  chatActivity,
};
const question = { shop, buyer: user, shop_name_locale_messages: names, chatActivity };
const job = { shop, agency: { owner: user }, worker: user, order, chatActivity };
const activity = { shop_name: '', last_message: '', to_users: [] };
const message = { user_name: '', message: '', translated_text: '', me_translated_text: '' };

const isRecord = (value: unknown): value is Record<string, unknown> =>
  typeof value === 'object' && value !== null && !Array.isArray(value);

/** Makes the parts of a record such as the model's are. What isn't there stays out. */
function like<T extends object>(model: object, record: T): T {
  const parts = record as Record<string, string | object | null>;
  for (const [name, part] of Object.entries(model)) {
    const value = parts[name];
    if (value == null) continue;
    if (Array.isArray(part)) {
      const entries = Array.isArray(value) ? value.filter((entry) => entry !== null) : [];
      parts[name] = part.length ? entries.filter(isRecord).map((entry) => like(part[0] as object, entry)) : entries;
    } else if (isRecord(part)) parts[name] = isRecord(value) ? like(part, value) : null;
    else if (typeof part === 'string') parts[name] = typeof value === 'object' ? '' : String(value);
  }
  return record;
}

export const wholeOrder = (record: RealtimeOrder) => normalize(like(order, record));
export const wholeQuestion = (record: RealtimeQuestion) => normalize(like(question, record));
export const wholeDeliveryOrder = (record: RealtimeDeliveryOrder) => normalize(like(job, record));
export const wholeActivity = (record: ChatActivity) => normalize(like(activity, record));

const day = 86_400_000;

/** The server stamps what is written, but its writer may put anything over that. A time that can't be is 0. */
export function wholeMessage(record: ChatMessage): ChatMessage {
  const time = Number(record.timestamp);
  return { ...like(message, record), timestamp: time > 0 && time < serverNow() + day ? time : 0 };
}
