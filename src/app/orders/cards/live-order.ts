import { Locale } from '@/core/records/common';
import { Order } from '@/core/records/order';
import { OrderChatActivity } from '@/realtime/records';

/** An order as the live lists hold it: with the last word of its room, and how far off it is. */
export type LiveOrder = Order & { chatActivity?: OrderChatActivity; distance?: number | string; given_at?: number };

type Texts = Partial<Record<Locale, string>> | undefined;

/** What the backend wrote in the reader's language; markup that needs cleaning. */
export const written = (texts: Texts, locale: Locale | undefined): string => (locale && texts?.[locale]) || '';
