import { Injectable, inject } from '@angular/core';
import { firstValueFrom } from 'rxjs';

import { Id } from '@/core/records/common';
import { sameId } from '@/core/records/same-id';
import { OrderShip } from '@/core/records/user';
import { StorageService } from '@/core/storage/storage-service';
import { OrderService } from '@/core/transactions/order-service';
import { UserService } from '@/core/user/user-service';
import { Rs } from '@/realtime/rs';

import { AcceptedOrder, PaymentService } from '../card/payment-service';

interface Begun {
  user_id?: Id;
  room_id: string;
  /** For an order that is paid by card first. */
  order_invoice_id?: Id;
  ship?: OrderShip;
  begun_at: number;
}

const key = 'tovelo:begun_order';
const day = 86_400_000;

/**
 * The order that is being placed, remembered on the device until the app knows that it was accepted: the answer may
 * be lost with the line, and the app may be closed while the customer pays. Each new try looks for it first and
 * goes by the same room, which the backend gives to one order only.
 */
@Injectable({ providedIn: 'root' })
export class BegunOrder {
  private readonly orderService = inject(OrderService);
  private readonly paymentService = inject(PaymentService);
  private readonly rs = inject(Rs);
  private readonly storage = inject(StorageService);
  private readonly userService = inject(UserService);

  async roomId(): Promise<string> {
    return (await this.read())?.room_id ?? this.rs.getRoomId();
  }

  async begin(begun: Pick<Begun, 'room_id' | 'ship' | 'order_invoice_id'>): Promise<void> {
    const user = await this.userService.getCurrentUser();
    await this.storage.set(key, { ...begun, user_id: user?.id, begun_at: Date.now() } satisfies Begun);
  }

  end = () => this.storage.remove(key);

  /** What has become of it; nothing when the backend knows of no such order. Rejects when it can't be asked. */
  async find(): Promise<(AcceptedOrder & { ship?: OrderShip }) | undefined> {
    const begun = await this.read();
    if (!begun) return undefined;
    const { room_id, order_invoice_id, ship } = begun;
    const accepted = order_invoice_id ? await this.paid(order_invoice_id) : await this.placed(room_id);
    return accepted && { ...accepted, ship };
  }

  private async paid(invoiceId: Id): Promise<AcceptedOrder | undefined> {
    const { order, order_message = '' } = await firstValueFrom(this.paymentService.checkPayment(invoiceId));
    return order?.id ? { order, order_message } : undefined;
  }

  private async placed(roomId: string): Promise<AcceptedOrder | undefined> {
    const { data } = await firstValueFrom(this.userService.getMyOrders({ page: 1 }));
    const id = data.find(({ room_id }) => room_id === roomId)?.id;
    if (!id) return undefined;
    const [order, order_message] = await Promise.all([
      firstValueFrom(this.orderService.getById(id)),
      firstValueFrom(this.orderService.getByIdLocaleMessage(id, 'ko')),
    ]);
    return { order, order_message };
  }

  private async read(): Promise<Begun | undefined> {
    const [begun, user] = await Promise.all([this.storage.get<Begun>(key), this.userService.getCurrentUser()]);
    const counts = begun && sameId(begun.user_id, user?.id) && Date.now() - begun.begun_at < day;
    return counts ? begun : undefined;
  }
}
