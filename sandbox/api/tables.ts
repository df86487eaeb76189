import { createHash } from 'node:crypto';

import type { Locale, RecordFile } from '../../src/app/core/records/common';
import type { CourierDriver, CourierStatus, CourierStop } from '../../src/app/core/records/courier';
import type { DeliveryOrderStatus, OrderType } from '../../src/app/core/records/order';
import type { OrderStatus } from '../../src/app/core/records/order-status';
import type { MySettings } from '../../src/app/core/records/user';
import type { City } from '../city/city';
import type { Option, Point, Text } from '../city/records';
import { Table } from '../city/table';
import { greet } from './notifications';
import { phraseIn } from './phrases';
import { Sessions } from './sessions';

export interface Device {
  token: string;
  user_id?: number | undefined;
  platform: string;
  user_agent: string;
  app_version: string;
  disabled_push: boolean;
  /** The app's language on this device; without it, the account's counts. */
  locale?: Locale;
  created_at: string;
}

export interface Notification {
  id: number;
  user_id: number;
  message: Text;
  /** Markup. */
  detail: Text;
  created_at: string;
  read_at: string | null;
}

export interface Push {
  title: string;
  message: string;
  /** Where a tap on it leads. */
  path?: string;
  sound?: 'order';
}

export interface Upload {
  type: string;
  content: Buffer;
}

/** A card that a customer keeps for later payments; its number as the gateway masks it. */
export interface Card {
  id: number;
  user_id: number;
  card_no: string;
  card_type: string;
  token_exp: string;
}

/** A place to which a customer has things brought again and again. */
export interface SavedAddress {
  id: number;
  user_id: number;
  name: string;
  lat: number;
  lng: number;
  address: string;
  short_address: string;
  address_detail: string;
}

/** A visit to the card gateway, to pay for an order or only to register a card. */
export interface Invoice {
  id: number;
  user_id: number;
  /** Names it in addresses, where nobody may guess it. */
  payment_transaction_id: string;
  /** What is ordered with it, as the app sent it. */
  wish: Record<string, unknown> | null;
  order_id: number | null;
  status: 'pending' | 'paid' | 'refunded' | 'canceled';
  /** Why the shop didn't take the order that the card would have paid. */
  refusal?: string;
  grand_total: number;
  currency: string;
  /** The saved card that pays; null for a new one, which is saved with `keeps_card`. */
  card_id: number | null;
  keeps_card: boolean;
  locale: Locale;
  timezone: string;
  /** Where the gateway sends people back to. */
  back: string;
  created_at: string;
  updated_at: string;
  /** With which settlement the shop gets the money. */
  shop_invoice_id?: number;
}

/** What the operator pays out to a shop: a week of card payments. */
export interface Settlement {
  id: number;
  shop_id: number;
  status: 'processing' | 'completed';
  /** A day like "2026-05-01". */
  remittance_date: string;
  remittance_amount: number;
  currency: string;
  /** A transfer that failed costs the shop nothing. */
  is_waive: boolean;
  remitted_amount: number | null;
  remitted_date: string | null;
  created_at: string;
}

/** What a customer did that a shop's owner wants to know. */
export interface AppEvent {
  id: number;
  category: string;
  shop_id: number;
  user_id: number | null;
  device_token: string;
  created_at: string;
}

/** Somebody likes a shop, or one of its dishes. */
export interface Like {
  id: number;
  shop_id: number;
  product_id: number | null;
  user_id: number | null;
  device_token: string;
  updated_at: string;
}

/** What a shop keeps about one of its customers. */
export interface CustomerNote {
  id: number;
  shop_id: number;
  user_id: number;
  /** The shop takes no orders from this customer. */
  is_block: boolean;
  memo: string;
}

/** A movement of a shop's biz money. */
export interface ShopTransaction {
  id: number;
  shop_id: number;
  status: string;
  category: string;
  /** Negative when it was taken. */
  point: number;
  /** The balance until then. */
  before: number;
  note: string;
  created_at: string;
}

/** A movement of somebody's points: spent on an order, or earned with a review. */
export interface PointMove {
  id: number;
  user_id: number;
  shop_id: number;
  order_id: number | null;
  category: 'order' | 'review';
  status: 'completed' | 'canceled';
  /** Negative when they were spent. */
  point: number;
  created_at: string;
}

/** A shop's request for biz money, which it pays by transfer. */
export interface ChargeRequest {
  id: number;
  shop_id: number;
  user_id: number;
  status: 'pending' | 'temporary-completed' | 'completed' | 'canceled';
  payment_method: string;
  payment_currency: string;
  payment_price: number;
  grand_total: number;
  credit_point: number;
  is_tax: boolean;
  tax_percent: number;
  ewt_percent: number;
  shop_transaction_id: number | null;
  /** The depositor's name. */
  note: string;
  bank_account: string;
  created_at: string;
}

/** A placement that a shop bought with its biz money. Until its banner is made it has no dates. */
export interface AppOrder {
  id: number;
  shop_id: number;
  user_id: number;
  product_id: number;
  banner_id: number | null;
  status: 'pending' | 'completed';
  sub_total: number;
  display_start_at_static: string | null;
  display_end_at_static: string | null;
  created_at: string;
}

/** Something that the operator's people have to see to. */
export interface Todo {
  id: number;
  type: string;
  title: Text;
  description: Text;
  shop_id: number | null;
  user_id: number | null;
  /** Null for to-dos that the system has created. */
  request_user_id: number | null;
  process_user_id: number | null;
  backup_user_id: number | null;
  /** What was done about it. */
  comment: string;
  status: 'reception' | 'processing' | 'completed';
  /** The page for doing this to-do; empty when that isn't done in the app. */
  redirect_path: string;
  created_at: string;
  updated_at: string;
}

/** An application to open a shop, from somebody who has none here yet. */
export interface OwnerJoin {
  id: number;
  user_id: number;
  owner_name: string;
  owner_calling_code: string;
  owner_telephone: string;
  messenger_type: string;
  messenger_id: string;
  busy_number: string;
  city_text: string;
  shop_name: string;
  shop_calling_code: string;
  shop_telephone: string;
  address: string;
  lat: number;
  lng: number;
  is_delivery: boolean;
  /** Of the licence and the hygiene certificate. */
  files: RecordFile[];
  status: 'reception' | 'processing' | 'completed' | 'rejected';
  process_user_id: number | null;
  created_at: string;
  updated_at: string;
}

/** A short request to join with a shop; each person has one. */
export interface ShopTask {
  id: number;
  user_id: number;
  task_shop_name: string;
  task_shop_address: string;
  task_shop_calling_code: string;
  task_shop_telephone: string;
  inflow: string;
  note: string;
  lat: number | null;
  lng: number | null;
  city: string;
  status: 'pending' | 'processing' | 'completed';
  /** The shop that was opened for this request. */
  shop_id: number | null;
}

/** What one person reports of another. */
export interface Complaint {
  id: number;
  user_id: number;
  complaint_user_id: number;
  comment_id: number | null;
  shop_id: number | null;
  description: string;
  created_at: string;
}

/** What somebody wrote to the operator. */
export interface Inquiry {
  id: number;
  user_id: number;
  description: string;
  created_at: string;
}

/** Where an order goes. */
export interface Destination {
  lat: number | null;
  lng: number | null;
  address: string;
  address_detail: string;
  buyer_name: string;
  calling_code: string;
  telephone: string;
  delivery_distance_text: string;
  /** Metres and seconds. */
  delivery_distance_value: number;
  delivery_duration_text: string;
  delivery_duration_value: number;
}

export interface OrderLine {
  id: number;
  qty: number;
  product_id: number;
  /** The price when it was ordered: later changes of the menu don't count. */
  product_price: number;
  discount: number;
  is_option_discount: boolean;
  options: Option[];
}

export interface PlacedOrder {
  id: number;
  user_id: number;
  shop_id: number;
  room_id: string;
  type: OrderType;
  is_pickup: boolean;
  status: OrderStatus;
  items: OrderLine[];
  ship: Destination;
  sub_total: number;
  discount: number;
  discount_amount: number;
  packing_discount_price: number;
  ship_price: number;
  use_point: number;
  payment_point: number;
  user_coupon_id: number | null;
  grand_total: number;
  currency: string;
  payment_method: string;
  meet_cash_method: string;
  bank_account: string;
  comment: string;
  service_product_id: number | null;
  review_service_product_id: number | null;
  /** By the shop's clock, with its offset. */
  reservation_date: string | null;
  worker_id: number | null;
  agency_id: number | null;
  /** `delivery_type` is who brings this order, `shop_delivery_type` with whom the shop works. */
  delivery_type: '' | 'shop' | 'agency' | 'grab';
  shop_delivery_type: '' | 'app' | 'grab' | 'lalamove';
  delivery_order_id: number | null;
  delivery_room_id: string;
  grab_price: number | null;
  cooking_minute: number;
  /** Seconds on the way, and those that the shop has added. */
  pre_moving_sec: number;
  pre_delay_sec: number;
  arrived_count: number;
  reply_time: number | null;
  delivery_time: string | null;
  delivery_start_timestamp: number | null;
  /** What a review of the order earns, and whether it has. */
  save_point: number;
  benefit_point: number;
  saved_point: boolean;
  /** In milliseconds. */
  timestamp: number;
  created_at: string;
  updated_at: string;
  /** Taken out of the customer's history. */
  is_deleted: boolean;
}

export interface AskedQuestion {
  id: number;
  user_id: number;
  shop_id: number;
  room_id: string;
  comment: string;
  status: 0 | 1 | 2;
  reply_time: number | null;
  timestamp: number;
  created_at: string;
  updated_at: string;
}

/** A delivery that a shop has handed to an agency. */
export interface Job {
  id: number;
  order_id: number;
  agency_id: number;
  shop_id: number;
  worker_id: number | null;
  room_id: string;
  status: DeliveryOrderStatus;
  grand_total: number;
  created_at: string;
  updated_at: string;
}

/** What the courier asks for one way, until it expires. */
export interface Quote {
  order_id: number;
  to: Point & { address: string };
  special_requests: string[];
  expires_timestamp: number;
}

/** A courier on the way for an order. */
export interface Ride {
  id: number;
  order_id: number;
  lalamove_order_id: string;
  /** Names its page in addresses. */
  key: string;
  share_link: string;
  lalamove_status: CourierStatus;
  currency: string;
  special_requests: string[];
  priority_fee: number;
  stops: [CourierStop, CourierStop];
  driver: CourierDriver | null;
  driver_assigned_at_timestamp: number | null;
  driver_change_count: number;
  order_change_count: number;
  /** When it came to its status, and the way that the driver rides since then. */
  since: number;
  way: Point[];
  /** The ride has ended. */
  is_over: boolean;
}

export const usualSettings: MySettings = {
  is_push: true,
  is_notice: true,
  is_promotion: true,
  is_coupon: true,
  is_silence: false,
  toggle_is_order_voice: true,
  is_manager_noti: true,
};

/** What happens while the city runs: who is signed in, what was ordered, which devices want to be told. */
export class Tables {
  readonly orders = new Table<PlacedOrder, 'user_id'>('user_id', 48_201);
  readonly questions = new Table<AskedQuestion, 'user_id'>('user_id', 901);
  readonly jobs = new Table<Job, 'agency_id'>('agency_id', 301);
  readonly rides = new Table<Ride, 'order_id'>('order_id', 601);
  /** What the courier has offered, by the name of the offer. */
  readonly quotes = new Map<string, Quote>();
  readonly notifications = new Table<Notification, 'user_id'>('user_id');
  readonly cards = new Table<Card, 'user_id'>('user_id');
  readonly addresses = new Table<SavedAddress, 'user_id'>('user_id');
  readonly invoices = new Table<Invoice, 'user_id'>('user_id', 7001);
  readonly settlements = new Table<Settlement, 'shop_id'>('shop_id', 801);
  readonly complaints = new Table<Complaint, 'user_id'>('user_id');
  readonly inquiries = new Table<Inquiry, 'user_id'>('user_id');
  readonly events = new Table<AppEvent, 'shop_id'>('shop_id');
  readonly likes = new Table<Like, 'shop_id'>('shop_id');
  readonly customerNotes = new Table<CustomerNote, 'shop_id'>('shop_id');
  readonly shopTransactions = new Table<ShopTransaction, 'shop_id'>('shop_id', 2001);
  readonly pointMoves = new Table<PointMove, 'user_id'>('user_id', 1001);
  readonly chargeRequests = new Table<ChargeRequest, 'shop_id'>('shop_id', 501);
  readonly appOrders = new Table<AppOrder, 'shop_id'>('shop_id', 301);
  readonly todos = new Table<Todo, 'shop_id'>('shop_id', 101);
  /** How often a shop's page was opened: by shop, then by hour, like "2026-05-01 18". */
  readonly views = new Map<number, Map<string, number>>();
  readonly ownerJoins = new Table<OwnerJoin, 'user_id'>('user_id', 31);
  readonly shopTasks = new Table<ShopTask, 'user_id'>('user_id', 61);
  readonly devices = new Map<string, Device>();
  readonly settings = new Map<number, MySettings>();
  readonly uploads = new Map<string, Upload>();
  /** When a person last emptied the list of what they ordered in a shop; by their ids. */
  readonly clearedProducts = new Map<string, number>();
  /** What people looked for, latest last. */
  readonly searches: { word: string; locale: Locale; at: Date }[] = [];
  /** Deliverers who take jobs now, each with the business for which they do. */
  readonly ready = new Set<string>();
  /** Telephone numbers that wait for their code. */
  readonly numbers = new Map<string, { calling_code: string; telephone: string }>();

  readonly sessions: Sessions;

  /** Sends to a device whose page is open. */
  deliver: (token: string, payload: object) => void = () => {};

  constructor(private readonly city: City) {
    this.sessions = new Sessions(city.people.all());
    for (const { id } of city.people.all()) greet(this, id);
  }

  /** Tells a person on all their devices that want to hear. */
  push(userId: number, { title, message, path, sound }: Push): void {
    const usual = this.city.people.get(userId)?.locale ?? 'en';
    for (const device of this.devices.values()) {
      if (device.user_id !== userId || device.disabled_push) continue;
      const body = phraseIn(device.locale ?? usual, message);
      this.deliver(device.token, {
        notification: { title, body },
        data: { ...(path && { path }), ...(sound && { web_sound: sound }) },
      });
    }
  }

  /** Keeps a picture under a name made from what it shows, so the same one is kept once. */
  keep(upload: Upload): string {
    const name = `${createHash('sha1').update(upload.content).digest('hex')}.${upload.type.split('/')[1]}`;
    this.uploads.set(name, upload);
    return name;
  }
}
