import { Injectable, inject } from '@angular/core';
import { firstValueFrom } from 'rxjs';

import { readDate } from '@/core/format/date';
import { Cart } from '@/core/records/cart';
import { Id, noAnswer } from '@/core/records/common';
import { Order, OrderType } from '@/core/records/order';
import { hasEnded } from '@/core/records/order-status';
import { sameId } from '@/core/records/same-id';
import { OrderShip } from '@/core/records/user';
import { StorageService } from '@/core/storage/storage-service';
import { OrderService } from '@/core/transactions/order-service';
import { UserService } from '@/core/user/user-service';
import { stale } from '@/realtime/order-announcer';
import { Rs } from '@/realtime/realtime-paths';
import { CartService } from '@/shared/cart/cart-service';
import { linesOf } from '@/shared/cart/lines-of';

import { OrderOnePayTransaction } from '../card/payment-info';
import { AcceptedOrder, PaymentService } from '../card/payment-service';
import { PlaceOrderRequest } from '../page/checkout-info';
import { Choice, telephoneOf } from '../page/choice';

/** What the customer has seen and agreed to. Whatever is touched or arrives after that, this is what they order. */
export interface Agreed {
  order: PlaceOrderRequest;
  /** The delivery location that it leaves behind. */
  ship: OrderShip;
  card: OrderOnePayTransaction;
  choice: Choice;
}

export interface Begun {
  user_id?: Id;
  room_id: string;
  /** For an order that is paid by card first. */
  order_invoice_id?: Id;
  begun_at: number;
  /** What the customer has agreed to. */
  confirmed: string;
  /** The kind of cash, which orders name only in words. */
  cash?: string | null;
  /** What they had agreed to before. It may reach the backend later than anybody looked for it. */
  earlier?: string[];
  /** What was in the cart that it came from, and what was chosen for it. */
  cart: string;
  type?: OrderType;
  choice?: Choice;
  /** The customer has heard that nothing came of it. */
  isGivenUp?: boolean;
  /** They have agreed to another one since: the cart is for that. */
  isPassedOver?: boolean;
}

type InRoom = Pick<Order, 'room_id'>;

const key = 'tovelo:begun_order';
const day = 86_400_000;
/** So long people may take to pay, and only then they order. */
const atGateway = 1_800_000;

/** Of the request as of the order that came of it. */
const confirmedBy = (order: PlaceOrderRequest | Order): string => {
  const { type, is_pickup, reservation_date, ship, grand_total, payment_method, bank_account, comment } = order;
  const more = [
    type,
    !!is_pickup,
    readDate(reservation_date)?.getTime(),
    ship?.address,
    ship?.address_detail,
    telephoneOf(ship ?? {}),
    grand_total,
    payment_method,
    // A voucher may be worth as much.
    Number(order.payment_point) || 0,
    bank_account,
    comment,
    !!order.review_service_product_name,
  ];
  // The backend may keep texts without the blanks around them.
  return [linesOf(order as PlaceOrderRequest), ...more.map((one) => String(one ?? '').trim())].join('\n');
};

const cashOf = ({ payment_method, meet_cash_method }: PlaceOrderRequest) =>
  payment_method === 'meet-cash' ? meet_cash_method : undefined;

/** Whether the order that was begun is the one that the customer has agreed to now. */
const isFor = ({ confirmed, cash }: Begun, order: PlaceOrderRequest): boolean =>
  confirmed === confirmedBy(order) && cash === cashOf(order);

/**
 * The order that is being placed, remembered on the device until the app knows what became of it: the answer may be
 * lost with the line, and the app may be closed while the customer pays. Until then every try goes by the same room,
 * which the backend gives to one order only: to whichever comes first.
 */
@Injectable({ providedIn: 'root' })
export class BegunOrder {
  private readonly cartService = inject(CartService);
  private readonly orderService = inject(OrderService);
  private readonly paymentService = inject(PaymentService);
  private readonly rs = inject(Rs);
  private readonly storage = inject(StorageService);
  private readonly userService = inject(UserService);

  async roomId(): Promise<string> {
    return (await this.read())?.room_id ?? this.rs.getRoomId();
  }

  async begin({ order, ship, choice }: Agreed, order_invoice_id?: Id): Promise<void> {
    const [user, cart, before] = await Promise.all([
      this.userService.getCurrentUser(),
      this.cartService.getCart(),
      this.read(),
    ]);
    const confirmed = confirmedBy(order);
    const earlier = before ? [...(before.earlier ?? []), before.confirmed] : [];
    const begun: Begun = {
      user_id: user?.id,
      room_id: order.room_id,
      order_invoice_id,
      begun_at: Date.now(),
      confirmed,
      cash: cashOf(order),
      earlier: earlier.filter((one) => one !== confirmed),
      cart: linesOf(cart ?? new Cart()),
      type: order.type,
      choice,
    };
    await this.storage.set(key, begun);
    await this.userService.saveOrderShipAndSaveLatest(ship);
  }

  /** The customer orders again, while it is in doubt: the same, which they want now, or another one. */
  async beginAgain(order: PlaceOrderRequest, found: Order): Promise<void> {
    const begun = await this.read();
    if (!begun) return;
    // Lunch isn't dinner, though it was the same.
    const isPast = isForgotten(begun) || (hasEnded(found) && Date.now() - wantedAt(begun) > stale);
    const isSame = !isPast && isFor(begun, order);
    const news: Partial<Begun> = isSame ? { begun_at: Date.now(), isPassedOver: false } : { isPassedOver: true };
    await this.storage.set(key, { ...begun, ...news });
  }

  /** Another window may have ended it and begun the next one: that stays. */
  async end(order: InRoom): Promise<void> {
    if (await this.of(order)) await this.storage.remove(key);
  }

  async giveUp(order: InRoom): Promise<void> {
    const begun = await this.of(order);
    if (begun) await this.storage.set(key, { ...begun, isGivenUp: true } satisfies Begun);
  }

  async read(): Promise<Begun | undefined> {
    const [begun, user] = await Promise.all([this.storage.getRecord<Begun>(key), this.userService.getCurrentUser()]);
    return begun && sameId(begun.user_id, user?.id) ? begun : undefined;
  }

  /** Nothing when that order is done with: its payment's page may be loaded again while another one is begun. */
  async of({ room_id }: InRoom): Promise<Begun | undefined> {
    const begun = await this.read();
    return begun?.room_id === room_id ? begun : undefined;
  }

  /** What has become of it; nothing when the backend knows of no such order. Rejects when it can't be asked. */
  async find(sought?: Begun): Promise<AcceptedOrder | undefined> {
    const begun = sought ?? (await this.read());
    if (!begun) return undefined;
    const { room_id, order_invoice_id } = begun;
    return (order_invoice_id && (await this.paid(order_invoice_id))) || this.placed(room_id);
  }

  async accepted(id: Id): Promise<AcceptedOrder> {
    const [order, order_message] = await Promise.all([
      firstValueFrom(this.orderService.getById(id)),
      firstValueFrom(this.orderService.getByIdLocaleMessage(id, 'ko')),
    ]);
    return { order, order_message };
  }

  /** What was chosen for this cart before an order came to nothing, as when its card was declined. */
  async choice(type: OrderType, cart: Cart): Promise<Choice | undefined> {
    const begun = await this.read();
    if (!begun || isForgotten(begun)) return undefined;
    return begun.type === type && begun.cart === linesOf(cart) ? begun.choice : undefined;
  }

  private async paid(invoiceId: Id): Promise<AcceptedOrder | undefined> {
    const check = firstValueFrom(this.paymentService.checkPayment(invoiceId));
    const { order, order_message = '' } = await check.catch((reason: unknown): Partial<AcceptedOrder> => {
      if (reason === noAnswer) throw reason;
      // A refusal is an answer, too: nothing was paid with this invoice, or it is gone.
      return {};
    });
    return order?.id ? { order, order_message } : undefined;
  }

  private async placed(roomId: string): Promise<AcceptedOrder | undefined> {
    const { data } = await firstValueFrom(this.userService.getMyOrders({ page: 1 }));
    // The list needn't name rooms. The order is among the newest then.
    const rows = data.some(({ room_id }) => room_id) ? data : await this.newest(data);
    const id = rows.find(({ room_id }) => room_id === roomId)?.id;
    return id ? this.accepted(id) : undefined;
  }

  private newest(orders: Order[]): Promise<Order[]> {
    const latest = orders.sort((a, b) => Number(b.id) - Number(a.id)).slice(0, 3);
    return Promise.all(latest.map(({ id }) => firstValueFrom(this.orderService.getById(id!))));
  }
}

/** Whether this order, which came of it, is one that the customer has changed since. */
export const isEarlier = ({ earlier, isPassedOver }: Begun, order: Order): boolean =>
  !!isPassedOver || !!earlier?.includes(confirmedBy(order));

/** Nobody looks any longer for what may still come of it. */
export const isForgotten = ({ isGivenUp, begun_at }: Begun): boolean => !!isGivenUp && Date.now() - begun_at > day;

/** Since when its customer has been waiting for it. */
export const wantedAt = ({ begun_at, order_invoice_id }: Begun): number =>
  order_invoice_id ? Math.min(begun_at + atGateway, Date.now()) : begun_at;
