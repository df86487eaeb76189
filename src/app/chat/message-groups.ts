import { sameId } from '@/core/records/same-id';
import { serverNow } from '@/core/server-now';
import { ChatMessage } from '@/realtime/records';

/** A message as its room shows it. */
export interface ShownMessage extends ChatMessage {
  /** Shows picture and name: the sender or the minute is another than in the message before. */
  show_info?: boolean;
  /** The next message has the same sender and minute, and shows the time for both. */
  hide_info?: boolean;
  /** The first of its day. */
  new_day?: boolean;
}

const minute = 60_000;
const day = 24 * 60 * minute;

/** Undefined while the message is being sent, or when its time is invalid. */
const timeOf = ({ timestamp }: ChatMessage) => (typeof timestamp === 'number' && timestamp) || undefined;

/** Messages show their time to the minute. */
const isSameTime = (a: ChatMessage, b: ChatMessage): boolean => {
  const [one, other] = [timeOf(a), timeOf(b)];
  return one === undefined || other === undefined
    ? one === other
    : Math.floor(one / minute) === Math.floor(other / minute);
};

/** Marks which messages start a day and which show sender and time. Unchanged messages stay the same objects. */
export function grouped(messages: readonly ShownMessage[]): ShownMessage[] {
  const zone = new Date().getTimezoneOffset() * minute;
  const dayOf = (message: ChatMessage) => {
    const time = timeOf(message);
    return time === undefined ? undefined : Math.floor((time - zone) / day);
  };
  return messages.map((message, i) => {
    const [before, next] = [messages[i - 1], messages[i + 1]] as (ShownMessage | undefined)[];
    const today = dayOf(message);
    const new_day = today !== undefined && (!before || dayOf(before) !== today);
    const show_info =
      !before || before.type === 'noti' || !isSameTime(before, message) || !sameId(before.user_id, message.user_id);
    const hide_info = !!next && isSameTime(message, next) && sameId(message.user_id, next.user_id);
    const isSame = message.new_day === new_day && message.show_info === show_info && message.hide_info === hide_info;
    return isSame ? message : { ...message, new_day, show_info, hide_info };
  });
}

/** "today", or the day with its weekday. */
export function dayName(timestamp: number, locale: string): string {
  const isToday = new Date(timestamp).toDateString() === new Date(serverNow()).toDateString();
  const name = isToday
    ? new Intl.RelativeTimeFormat(locale, { numeric: 'auto' }).format(0, 'day')
    : new Intl.DateTimeFormat(locale, { weekday: 'short', month: 'long', day: 'numeric' }).format(timestamp);
  return name.charAt(0).toLocaleUpperCase(locale) + name.slice(1);
}
