import { Injectable, inject } from '@angular/core';
import { Router } from '@angular/router';

import { Id } from '@/core/records/common';
import { DeliveryOrder, Order } from '@/core/records/order';
import { RidePage } from '@/delivery/courier/ride-page';
import { Shell } from '@/platform/shell';

type Delivered = Pick<Order, 'id' | 'delivery_type' | 'delivery_room_id' | 'delivery_order_id'>;

/** From an order to the pages about it. */
@Injectable({ providedIn: 'root' })
export class OrderLinks {
  private readonly ridePage = inject(RidePage);
  private readonly router = inject(Router);
  private readonly shell = inject(Shell);

  room = ({ id, room_id }: Pick<Order, 'id' | 'room_id'>) => this.open('/chats', room_id, 'orders', id);

  details = ({ id }: { id?: Id }) => this.open('/chats/order-detail', id);

  jobDetails = ({ id }: Pick<DeliveryOrder, 'id'>) => this.open('/delivery-order-detail', id);

  courier = ({ id, room_id }: Pick<Order, 'id' | 'room_id'>) =>
    this.open('/chats/lalamove-orders/chats', room_id, 'orders', id);

  map = (orderId: Id | undefined) =>
    this.open(`/chats/delivery-map${this.shell.isNative ? '-native' : ''}/orders`, orderId);

  /** Where the shop talks with whoever brings the order. */
  deliveryRoom({ id, delivery_type, delivery_room_id, delivery_order_id }: Delivered): void {
    if (delivery_type === 'shop') this.open('/chats', delivery_room_id, 'delivery', id);
    else if (delivery_type === 'agency') this.open('/chats', delivery_room_id, 'delivery_orders', delivery_order_id);
  }

  ride = (address: string | null | undefined) => this.ridePage.open(address);

  /** Leads nowhere while a part of the way is missing. */
  private open(start: string, ...rest: (Id | null | undefined)[]): void {
    if (rest.every(Boolean)) void this.router.navigate([start, ...rest]);
  }
}
