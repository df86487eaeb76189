import { CodeGroupOption } from './code-group';
import { Id } from './common';
import { Product, ProductOption } from './product';
import { Shop } from './shop';
import { OrderShip, User } from './user';

export type OrderType = 'delivery' | 'packing' | 'reservation';

/** 0 cancelled, 1 received, 2 confirmed, 3 preparing, 4 delivering, 5 arrived or ready, 6 completed. */
export type OrderStatus = 0 | 1 | 2 | 3 | 4 | 5 | 6;

export type DeliveryOrderStatus = 'pending' | 'reception' | 'processing' | 'completed' | 'canceled';

export interface OrderItem {
  id?: Id;
  product?: Product | null;
  product_id?: Id;
  options?: ProductOption[];
  qty: number;
}

export class Order {
  id?: Id;
  user_id?: Id;
  shop_id?: Id;
  worker_id?: Id | null;
  agency_id?: Id | null;
  room_id?: string;
  type?: OrderType;
  order_label?: string;
  currency?: string;
  sub_total?: number;
  grand_total?: number;
  ship_price?: number;
  payment_method?: string;
  delivery_type?: string;
  reservation_date?: string | null;
  created_at?: string;
  updated_at?: string;
  /** Milliseconds since the epoch. */
  timestamp?: number;
  reply_time?: number | null;
  delivery_time?: number | string | null;
  delivery_start_timestamp?: number | null;
  arrived_count?: number;
  saved_point?: boolean;
  delivery_room_id?: string;
  delivery_order_id?: Id | null;
  grab_price?: number | null;
  progress_lalamove_api_order?: { lalamove_status?: string } | null;

  status: OrderStatus = 1;
  items: OrderItem[] = [];
  ecount_items: unknown[] = [];
  locale_items: OrderItem[] = [];
  without_pending_invoices: unknown[] = [];
  status_options: CodeGroupOption[] = [];
  status_message_options: CodeGroupOption[] = [];
  ship: OrderShip = new OrderShip();
  shop: Shop = new Shop();
  worker: User | null = new User();
}

/** A customer's inquiry before ordering: status 1 open, 2 ended, 0 cancelled. */
export interface Question {
  id?: Id;
  user_id?: Id;
  shop_id?: Id;
  room_id?: string;
  comment?: string;
  status: 0 | 1 | 2;
  shop?: Partial<Shop>;
  buyer?: User;
  timestamp?: number;
  reply_time?: number | null;
  updated_at?: string;
}

export interface Agency {
  id?: Id;
  name?: string;
  owner_id?: Id;
  owner?: User;
}

/** The job that a shop hands to a delivery agency. */
export interface DeliveryOrder {
  id?: Id;
  order_id?: Id;
  shop_id?: Id;
  agency_id?: Id;
  agency?: Agency;
  worker_id?: Id | null;
  room_id?: string;
  status: DeliveryOrderStatus;
  order?: Partial<Order>;
  shop?: Partial<Shop>;
  worker?: User | null;
  timestamp?: number;
  updated_at?: string;
}

/** Placeholder of an advertising order. */
export class AppOrder {
  id?: Id;
}
