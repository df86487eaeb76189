import { ChangeDetectionStrategy, Component, inject, signal } from '@angular/core';

import { JsonPipe } from '@angular/common';
import { ModalController } from '@ionic/angular/modal-controller';
import { Order, OrderStatus, OrderType } from '@/core/records/order';
import { OwnerOrderActions } from '@/orders/bars/owner-order-actions';
import { UserOrderActions } from '@/orders/bars/user-order-actions';
import { WorkerOrderActions } from '@/orders/bars/worker-actions';

import { askCancelReason, askCookingMinutes, askDelay, chooseProducts } from '@/orders/modals/open-order-modals';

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
  imports: [JsonPipe, OwnerOrderActions, Piece, UserOrderActions, WorkerOrderActions],
  template: `
    <app-piece name="What the bars ask">
      <p>
        <button class="button" type="button" (click)="ask.cancel()">Why?</button>
        <button class="button" type="button" (click)="ask.minutes()">How long?</button>
        <button class="button" type="button" (click)="ask.delay()">How late?</button>
        <button class="button" type="button" (click)="ask.dishes()">Which dishes?</button>
      </p>
      <pre>{{ heard() | json }}</pre>
    </app-piece>
    @for (order of orders; track order) {
      <app-piece [bare]="true" [name]="order.type + ', status ' + order.status">
        <app-owner-order-actions [order]="order" (ChangeOrderStatus)="heard.set($event)" />
        <app-user-order-actions [order]="order" />
        <app-worker-order-actions [order]="order" />
      </app-piece>
    }
  `,
  styles: `
    p {
      display: flex;
      flex-wrap: wrap;
      gap: var(--space-2);
      margin: 0;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class OrdersSection {
  private readonly modals = inject(ModalController);
  protected readonly heard = signal<unknown>(undefined);
  protected readonly ask = {
    cancel: () => this.hear(askCancelReason(this.modals, 3, 1)),
    minutes: () => this.hear(askCookingMinutes(this.modals, { cooking_minute: 15 })),
    delay: () => this.hear(askDelay(this.modals, {})),
    dishes: () => this.hear(chooseProducts(this.modals, 1)),
  };
  protected readonly orders = [order(1), order(2), order(4), order(2, 'reservation'), order(6, 'packing')];

  private async hear(answer: Promise<unknown>): Promise<void> {
    this.heard.set(await answer);
  }
}
