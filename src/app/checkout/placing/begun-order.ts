import { Injectable, inject } from '@angular/core';
import { firstValueFrom } from 'rxjs';

import { readDate } from '@/core/format/date';
import { answered, quietly } from '@/core/http/api';
import { Cart } from '@/core/records/cart';
import { Id, noAnswer } from '@/core/records/common';
import { Order } from '@/core/records/order';
import { hasEnded } from '@/core/records/order-status';
import { sameId } from '@/core/records/same-id';
import { OrderShip, isSamePlace } from '@/core/records/user';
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
import { telephoneOf } from '../page/choice';

/** What the customer saw and confirmed. Exactly this is ordered, whatever changes on the page afterwards. */
export interface Agreed {
  order: PlaceOrderRequest;
  /** The stored delivery location. */
  place: OrderShip;
  /** Where the order goes: stored instead of `place` once the order is placed. */
  ship: OrderShip;
  card: OrderOnePayTransaction;
  isCommentSaved: boolean;
}

export interface Begun {
  user_id?: Id;
  room_id: string;
  /** The invoice at the gateway, when a card pays. */
  order_invoice_id?: Id;
  begun_at: number;
  /** When they confirmed the same order once more. */
  again_at?: number;
  /** What was confirmed, as text for comparing. */
  confirmed: string;
  /** The currency, when paid in cash. Not part of `confirmed`, as the backend's orders name it only in a label. */
  cash?: string | null;
  /** What was confirmed in earlier tries: one of them may still reach the backend late. */
  earlier?: string[];
  /** The ordered lines of the cart, as text for comparing. */
  cart: string;
  /** As in `Agreed`. */
  place?: OrderShip;
  ship?: OrderShip;
  /** The customer was told that the order didn't arrive. */
  isGivenUp?: boolean;
  /** The customer has confirmed another order since, to which the cart belongs. */
  isPassedOver?: boolean;
}

type InRoom = Pick<Order, 'room_id'>;

const key = 'tovelo:begun_order';
/** The order whose outcome became known last, for a window whose customer was just confirming it again. */
const endedKey = 'tovelo:ended_order';
const day = 86_400_000;
const atGateway = 1_800_000;

/** What was confirmed, as text for comparing: a request gives the same one as the order that came of it. */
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
    // With the same total, a voucher may have taken the place of points.
    Number(order.payment_point) || 0,
    bank_account,
    comment,
    !!order.review_service_product_name,
  ];
  // Backends may trim texts.
  return [linesOf(order as PlaceOrderRequest), ...more.map((one) => String(one ?? '').trim())].join('\n');
};

const cashOf = ({ payment_method, meet_cash_method }: PlaceOrderRequest) =>
  payment_method === 'meet-cash' ? meet_cash_method : undefined;

/** Whether the order that was begun is the one that the customer has agreed to now. */
const isFor = ({ confirmed, cash }: Begun, order: PlaceOrderRequest): boolean =>
  confirmed === confirmedBy(order) && cash === cashOf(order);

/**
 * The order that is being placed, stored on the device until its outcome is known: the answer may be lost, or the app
 * closed while the customer pays. Until then every try uses the same `room_id`, for which the backend accepts only one
 * order.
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

  async begin({ order, place, ship }: Agreed, order_invoice_id?: Id): Promise<void> {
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
      place,
      ship,
    };
    await this.write(begun);
  }

  /**
   * The customer confirms an order while an earlier one is in doubt: notes whether both are the same before looking for
   * the earlier one, as that may fail. `doubt` was in doubt when they tapped. If its outcome has become known since, its
   * note and its cart come back, or they would order twice. The note is the last one, as another window may have ordered
   * something else in its place.
   */
  async confirmAgain(order: PlaceOrderRequest, cart: Cart, doubt?: InRoom): Promise<void> {
    const now = await this.read();
    const ended = await this.storage.getRecord<Begun>(endedKey);
    const begun = now ?? (ended?.room_id === doubt?.room_id ? ended : undefined);
    if (!begun) return;
    const isSame = isFor(begun, order) && !isForgotten(begun);
    const again_at = isSame ? Date.now() : begun.again_at;
    await this.write({ ...begun, again_at, isPassedOver: !isSame });
    if (!now && !(await this.cartService.getCart())) await this.cartService.saveCart(cart);
  }

  /** Forgets this order, but not one that another window has begun since. */
  async end(order: InRoom): Promise<void> {
    const begun = await this.of(order);
    if (!begun) return;
    await this.storage.set(endedKey, begun);
    await this.storage.remove(await this.keyOf(begun.user_id));
  }

  async giveUp(order: InRoom): Promise<void> {
    const begun = await this.of(order);
    if (begun) await this.write({ ...begun, isGivenUp: true });
  }

  /** The order's address becomes the delivery location, unless the customer has chosen or typed another one. */
  async rememberPlace({ place, ship }: Begun): Promise<void> {
    const isSame = place && isSamePlace(await this.userService.getOrderShip(), place);
    if (!isSame || !ship) return;
    const typedDoor = await this.userService.getTypedDoor();
    if (typedDoor !== null && typedDoor !== ship.address_detail) return;
    await this.userService.removeTypedDoor();
    await this.userService.saveOrderShipAndSaveLatest(ship);
  }

  async read(): Promise<Begun | undefined> {
    const user = await this.userService.getCurrentUser();
    return (await this.storage.getRecord<Begun>(await this.keyOf(user?.id))) ?? undefined;
  }

  /** Undefined unless this very order is still being placed. */
  async of({ room_id }: InRoom): Promise<Begun | undefined> {
    const begun = await this.read();
    return begun?.room_id === room_id ? begun : undefined;
  }

  /** The order as the backend has it; undefined when it never arrived. Rejects when the backend can't be asked. */
  async find(): Promise<AcceptedOrder | undefined> {
    const begun = await this.read();
    if (!begun) return undefined;
    const { room_id, order_invoice_id } = begun;
    return (order_invoice_id && (await this.paid(order_invoice_id))) || this.placed(room_id);
  }

  async accepted(id: Id): Promise<AcceptedOrder> {
    const [order, order_message] = await Promise.all([
      firstValueFrom(this.orderService.getById(id, quietly(answered()))),
      firstValueFrom(this.orderService.getByIdLocaleMessage(id, 'ko', quietly())),
    ]);
    return { order, order_message };
  }

  private async write(begun: Begun): Promise<void> {
    await this.storage.set(await this.keyOf(begun.user_id), begun);
  }

  /** Each person on this device has their own key. Older versions had one for all: it is used until its order ends. */
  private async keyOf(userId?: Id): Promise<string> {
    const single = await this.storage.getRecord<Begun>(key);
    return single && sameId(single.user_id, userId) ? key : `${key}:${userId}`;
  }

  private async paid(invoiceId: Id): Promise<AcceptedOrder | undefined> {
    const check = firstValueFrom(this.paymentService.checkPayment(invoiceId));
    const { order, order_message = '' } = await check.catch((reason: unknown): Partial<AcceptedOrder> => {
      if (reason === noAnswer) throw reason;
      // Refused: nothing was paid with this invoice, or it is gone.
      return {};
    });
    return order?.id ? { order, order_message } : undefined;
  }

  private async placed(roomId: string): Promise<AcceptedOrder | undefined> {
    const { data = [] } = await firstValueFrom(this.userService.getMyOrders({ page: 1 }, quietly()));
    // Some backends leave `room_id` out of the list: then the newest orders are loaded one by one.
    const rows = data.some(({ room_id }) => room_id) ? data : await this.newest(data);
    const id = rows.find(({ room_id }) => room_id === roomId)?.id;
    return id ? this.accepted(id) : undefined;
  }

  private newest(orders: Order[]): Promise<Order[]> {
    const latest = orders.sort((a, b) => Number(b.id) - Number(a.id)).slice(0, 3);
    return Promise.all(latest.map(({ id }) => firstValueFrom(this.orderService.getById(id!, quietly()))));
  }
}

/** From then on the customer waits for the order: with a card half an hour later, as people take their time to pay. */
const waitsFrom = ({ begun_at, order_invoice_id }: Begun) => begun_at + (order_invoice_id ? atGateway : 0);

/** Whether the customer has confirmed something else since this order. */
export const isEarlier = (begun: Begun, order: Order): boolean => {
  const { again_at = 0, isPassedOver, earlier } = begun;
  // A lunch that the shop has finished isn't the dinner, even with the same dishes.
  const isPast = hasEnded(order) && again_at - waitsFrom(begun) > stale;
  return isPast || !!isPassedOver || !!earlier?.includes(confirmedBy(order));
};

/** Given up a day ago: nobody looks for it any more. */
export const isForgotten = ({ isGivenUp, begun_at }: Begun): boolean => !!isGivenUp && Date.now() - begun_at > day;

/** When the customer last wanted it. */
export const wantedAt = (begun: Begun): number => begun.again_at ?? Math.min(waitsFrom(begun), Date.now());
