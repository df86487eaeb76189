import { ChangeDetectionStrategy, Component, inject, signal } from '@angular/core';

import { JsonPipe } from '@angular/common';
import { ModalController } from '@/core/overlays/modal-controller';
import { Order, OrderType } from '@/core/records/order';
import { OrderStatus } from '@/core/records/order-status';
import { OwnerOrderActions } from '@/orders/bars/owner-order-actions';
import { UserOrderActions } from '@/orders/bars/user-order-actions';
import { DeliveryProgress } from '@/orders/info/delivery-progress';
import { OrderInfoModule } from '@/orders/info/order-info-module';
import { OrderSummary } from '@/orders/info/order-summary';
import { WorkerOrderActions } from '@/orders/bars/worker-actions';

import { askCancelReason, askCookingMinutes, askDelay, chooseProducts } from '@/orders/modals/open-order-modals';

import { Piece } from './piece';

const labels = ['주문취소', '주문접수', '주문확인', '준비중', '배달중', '도착', '배달완료'];
const icons = ['close-circle', 'receipt', 'checkmark-done', 'restaurant', 'bicycle', 'location', 'flag'];

const order = (status: OrderStatus, type: OrderType = 'delivery'): Order => ({
  id: 48210,
  status,
  type,
  user_id: 1,
  worker_id: 5,
  shop: { id: 1, user_id: 3 },
  shop_delivery_type: 'app',
  timestamp: Date.now(),
  status_options: labels.map((label, value) => ({ value, label, icon: `${icons[value]}-outline` })),
});

const dish = { id: 1, name: 'Bún chả Hà Nội', price: 75000, thumb_url: 'assets/images/no-image.png' };

const lunch: Order = {
  ...order(4),
  display_id: '#48210',
  order_label: '배달',
  comment: 'Extra herbs, please',
  created_at: new Date().toISOString(),
  delivery_type: 'shop',
  currency: 'VND',
  sub_total: 190000,
  discount_amount: 19000,
  ship_price: 15000,
  grand_total: 186000,
  payment_method: 'bank-transfer',
  bank_account: 'Vietcombank 0071 0012 3456',
  items: [
    { id: 1, product: dish, qty: 2, discount: 10, options: [{ id: 1, name: 'Extra pork', price: 20000 }] },
    { id: 2, product: null, product_price: 20000, qty: 1 },
  ],
  ship: {
    buyer_name: 'Mina Park',
    calling_code: '84',
    telephone: '905112201',
    address: '24 An Thượng 4, Ngũ Hành Sơn, Đà Nẵng',
    address_detail: '2F',
    lat: 16.0522,
    lng: 108.2449,
    delivery_distance_text: '0.6 km',
    delivery_duration_text: '12분 이내',
  },
  shop: {
    ...order(4).shop,
    name: 'Bún Chả Cô Ba',
    calling_code: '84',
    telephone: '905112210',
    address: '12 An Thượng 2, Đà Nẵng',
  },
};

/** The bars of an order's room. They differ by person: sign in as the owner, the customer or the worker. */
@Component({
  selector: 'app-orders-section',
  imports: [
    DeliveryProgress,
    JsonPipe,
    OrderInfoModule,
    OrderSummary,
    OwnerOrderActions,
    Piece,
    UserOrderActions,
    WorkerOrderActions,
  ],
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
    <app-piece name="Over an order's room, and beside it">
      <app-delivery-progress type="orders" [order]="lunch" [worker]="{ lat: 16.05, lng: 108.24 }" />
      <app-order-summary [order]="lunch" />
    </app-piece>
    <app-piece name="An order's details" [bare]="true">
      <app-order-status-info [order]="lunch" />
      <app-ship-info-item [order]="lunch" />
      <app-shop-info-item [order]="lunch" />
      <app-payment-info-item [order]="lunch" />
      <app-items-info-item [order]="lunch" />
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
  protected readonly lunch = lunch;
  protected readonly orders = [order(1), order(2), order(4), order(2, 'reservation'), order(6, 'packing')];

  private async hear(answer: Promise<unknown>): Promise<void> {
    this.heard.set(await answer);
  }
}
