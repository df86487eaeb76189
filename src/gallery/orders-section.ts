import { ChangeDetectionStrategy, Component, signal } from '@angular/core';

import { Order, OrderStatus, OrderType } from '@/core/records/order';
import { OwnerOrderActions } from '@/orders/bars/owner-order-actions';
import { UserOrderActions } from '@/orders/bars/user-order-actions';
import { WorkerOrderActions } from '@/orders/bars/worker-actions';

import { Piece } from './piece';

const labels = ['주문취소', '주문접수', '주문확인', '준비중', '배달중', '도착', '배달완료'];
const icons = ['close-circle', 'receipt', 'checkmark-done', 'restaurant', 'bicycle', 'location', 'flag'];

const order = (status: OrderStatus, type: OrderType = 'delivery'): Order => ({
  ...new Order(),
  id: 48210,
  status,
  type,
  user_id: 1,
  worker_id: 5,
  shop: { id: 1, user_id: 3 } as Order['shop'],
  shop_delivery_type: 'app',
  timestamp: Date.now(),
  status_options: labels.map((label, value) => ({ value, label, icon: `${icons[value]}-outline` })),
});

/** The bars of an order's room. Each shows what its own person may do, so look as the owner, the customer or the worker. */
@Component({
  selector: 'app-orders-section',
  imports: [OwnerOrderActions, Piece, UserOrderActions, WorkerOrderActions],
  template: `
    @for (order of orders; track order) {
      <app-piece [bare]="true" [name]="order.type + ', status ' + order.status">
        <app-owner-order-actions [order]="order" (ChangeOrderStatus)="heard.set($event)" />
        <app-user-order-actions [order]="order" />
        <app-worker-order-actions [order]="order" />
      </app-piece>
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class OrdersSection {
  protected readonly heard = signal<OrderStatus | undefined>(undefined);
  protected readonly orders = [order(1), order(2), order(4), order(2, 'reservation'), order(6, 'packing')];
}
