import { CodeGroupOption } from './code-group';
import { Id, Locale } from './common';
import { CourierOrder } from './courier';
import { OrderStatus } from './order-status';
import { Product, ProductOption } from './product';
import { Shop } from './shop';
import { OrderShip, User } from './user';

export type OrderType = 'delivery' | 'packing' | 'reservation';

export type DeliveryOrderStatus = 'pending' | 'reception' | 'processing' | 'completed' | 'canceled';

export interface OrderItem {
  id?: Id;
  product?: Product | null;
  product_id?: Id;
  options?: ProductOption[];
  qty: number;
  /** The price of one piece without options when it was ordered; 0 or none means today's price. */
  product_price?: number | string | null;
  /** In percent. Only shown beside the amount, from which it is already taken off. */
  discount?: number;
  is_option_discount?: boolean;
}

/** A line as the shop's warehouse knows it. */
export interface EcountItem {
  product: { name?: string; sku?: string; thumb_url?: string; ecount_position?: string };
  qty?: number;
}

/** A payment by card, as the gateway answered it. */
export interface OrderInvoice {
  id?: Id;
  status?: string;
  status_name?: string;
  shop?: { name?: string } | null;
  user?: { name?: string } | null;
  order_id?: Id;
  /** With which settlement the shop gets the money. */
  shop_invoice_id?: Id | null;
  grand_total?: number;
  currency?: string;
  payment_transaction_id?: string;
  transaction_id?: string;
  provider?: string;
  created_at?: string;
  updated_at?: string;
}

export interface Order {
  id?: Id;
  user_id?: Id;
  shop_id?: Id;
  worker_id?: Id | null;
  agency_id?: Id | null;
  room_id?: string;
  /** The number that people read. */
  display_id?: string;
  type?: OrderType;
  order_label?: string;
  /** For a reservation: the shop's people come to the customer. */
  is_pickup?: boolean;
  comment?: string;
  currency?: string;
  sub_total?: number;
  discount_amount?: number;
  packing_discount_price?: number;
  payment_point?: number;
  user_coupon?: { price: number; currency: string } | null;
  grand_total?: number;
  ship_price?: number;
  payment_method?: string;
  meet_cash_method_label?: string;
  bank_account?: string;
  service_product_name?: string;
  review_service_product_name?: string;
  /** Who brings it: "shop", "agency", "grab" or nobody yet. */
  delivery_type?: string;
  /** With whom the shop works: "app" for its own people, "grab", "lalamove". */
  shop_delivery_type?: string;
  /** Partners with commas between; none named means all. */
  available_ship_partners?: string | null;
  reservation_date?: string | null;
  created_at?: string;
  updated_at?: string;
  /** Milliseconds since the epoch. */
  timestamp?: number;
  reply_time?: number | null;
  delivery_time?: number | string | null;
  delivery_start_timestamp?: number | null;
  arrived_count?: number;
  cooking_minute?: number | null;
  /** Seconds until it arrives; of these, the time on the road and the delay that the shop has added. */
  pre_shipping_sec?: number | null;
  pre_moving_sec?: number | null;
  pre_delay_sec?: number | null;
  saved_point?: boolean;
  /** The points for a review. */
  save_point?: number;
  benefit_point?: number;
  shop_name_locale_messages?: Partial<Record<Locale, string>>;
  items_locale_messages?: Partial<Record<Locale, string>>;
  items_name_locale_messages?: Partial<Record<Locale, string>>;
  delivery_room_id?: string;
  delivery_order_id?: Id | null;
  grab_price?: number | null;
  /** The courier's ride that runs, and the one that has ended. */
  progress_lalamove_api_order?: CourierOrder | null;
  complete_lalamove_api_order?: CourierOrder | null;

  status: OrderStatus;
  items?: OrderItem[];
  ecount_items?: EcountItem[];
  locale_items?: OrderItem[];
  without_pending_invoices?: OrderInvoice[];
  status_options?: CodeGroupOption[];
  status_message_options?: CodeGroupOption[];
  /** None where the customer comes for it. */
  ship?: OrderShip;
  /** None once the shop is deleted. */
  shop?: Shop;
  worker?: User | null;
}

/** The live copy has the shop's own name in the language of whoever wrote it last. */
export const shopNameIn = (
  record: (Pick<Partial<Order>, 'shop_name_locale_messages'> & { shop?: Partial<Shop> }) | null | undefined,
  locale: string | null | undefined,
): string => record?.shop_name_locale_messages?.[locale as Locale] || record?.shop?.name || '';

/** A customer's inquiry before ordering: status 1 open, 2 ended, 0 cancelled. */
export interface Question {
  id?: Id;
  user_id?: Id;
  shop_id?: Id;
  room_id?: string;
  display_id?: string;
  comment?: string;
  created_at?: string;
  status: 0 | 1 | 2;
  shop?: Partial<Shop>;
  shop_name_locale_messages?: Partial<Record<Locale, string>>;
  buyer?: User;
  timestamp?: number;
  reply_time?: number | null;
  updated_at?: string;
}

export interface Agency {
  id?: Id;
  name?: string;
  address?: string;
  calling_code?: string;
  telephone?: string;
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
  created_at?: string;
  status: DeliveryOrderStatus;
  order?: Partial<Order>;
  shop?: Partial<Shop>;
  worker?: User | null;
  timestamp?: number;
  updated_at?: string;
  /** What the agency asks: from `add_delivery_distance` km on, each step of `each_distance` km costs more. */
  currency?: string;
  base_ship_price?: number;
  add_delivery_distance?: number;
  each_distance?: number;
  each_distance_price?: number;
  grand_total?: number;
}
