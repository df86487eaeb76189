import { Id } from '@/core/records/common';
import { DeliveryOrder, Order, Question } from '@/core/records/order';
import { User } from '@/core/records/user';

import { ServerValue } from './updates';

export type ChatRoomType = 'orders' | 'questions' | 'delivery' | 'delivery_orders' | 'normal';

/** What a room belongs to: an order, a question, a delivery order, or nothing. */
export interface RoomReference {
  type: ChatRoomType;
  type_id?: Id;
}

export interface ChatRoom extends RoomReference {
  last_created_at: number;
}

/** A member of a room: the user's record as the writer held it. */
export type ChatUser = Partial<User> & { id?: Id };

export type ChatMessageType = 'text' | 'noti' | 'map' | 'image';

export interface ChatLocation {
  lat: number;
  lng: number;
  address: string;
}

export interface ChatMessage {
  id: string;
  user_id?: Id;
  user_name?: string;
  user_avatar: string;
  message: string;
  status: string;
  type: ChatMessageType;
  locale: string;
  created_at: ServerValue<number>;
  timestamp: ServerValue<number>;
  trx?: 'orders';
  trx_status?: Id;
  trx_id?: Id;
  location?: ChatLocation;
  image_url?: string;
  translated_text?: string;
  me_translated_text?: string;
  is_delete?: boolean;
}

/** Who has not seen a message yet. */
export interface ChatMessageSeen {
  id: string;
  no_seen_user_ids?: Record<string, true>;
}

/** One room in one member's list. */
export interface ChatActivity {
  id?: string;
  shop_name?: string;
  last_message: string;
  last_updated_at: ServerValue<number>;
  room_type?: ChatRoomType;
  room_type_id?: Id;
  to_users?: ChatUser[];
  no_seen_count: ServerValue<number>;
}

/** The last word of a room, inside the copy of what the room belongs to. */
export interface OrderChatActivity {
  last_message: string;
  last_updated_at: ServerValue<number>;
  no_seen_count: ServerValue<number>;
}

interface Live {
  timestamp?: ServerValue<number>;
  chatActivity?: OrderChatActivity;
}

export type RealtimeOrder = Omit<Order, 'timestamp'> &
  Live & {
    /** Since when its deliverer has had it; in their copy alone. */
    given_at?: ServerValue<number>;
  };
export type RealtimeQuestion = Omit<Question, 'timestamp'> & Live;
export type RealtimeDeliveryOrder = Omit<DeliveryOrder, 'timestamp'> & Live;

export interface ConnectionStatus {
  state: 'online' | 'offline';
  last_changed: ServerValue<number>;
}

export interface WorkerLocation {
  id?: Id;
  name?: string;
  email?: string;
  calling_code: string;
  telephone: string;
  avatar_url: string;
  lat: number;
  lng: number;
  timestamp: ServerValue<number>;
}

/** A deliverer as a shop or an agency sees it. */
export interface DeliveryWorker {
  id?: Id;
  name?: string;
  email?: string;
  avatar_url?: string;
  lat?: number;
  lng?: number;
  timestamp?: number;
  order_id?: Id;
  order_count?: number;
  status?: string;
}
