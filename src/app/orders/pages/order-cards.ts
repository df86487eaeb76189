import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';

import { Order } from '@/core/records/order';

import { OrderInfoModule } from '../info/order-info-module';

/** All that there is to know about an order, one card below the other. */
@Component({
  selector: 'app-order-cards',
  imports: [OrderInfoModule, TranslatePipe],
  template: `
    @let order = this.order();
    <app-order-status-info [order]="order" />
    <app-ship-info-item [order]="order" />
    @if (order.ecount_items?.length) {
      <section>
        <h2 class="section-title">{{ '이카운트 상품정보' | translate }}</h2>
        <app-ecount-order-items [orderItems]="order.ecount_items!" />
      </section>
    }
    <app-shop-info-item [order]="order" />
    <ng-content />
    <app-payment-info-item [order]="order" />
    <app-items-info-item [order]="order" />
  `,
  styles: `
    :host {
      display: block;
      max-width: var(--page);
      margin: 0 auto;
      columns: 2 380px;
      column-gap: var(--space-2);

      > ::ng-deep * {
        margin-bottom: var(--space-2);
        break-inside: avoid;
      }
    }

    section {
      background: var(--card);
    }

    h2 {
      padding: var(--space-5) var(--edge) 0;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class OrderCards {
  readonly order = input.required<Order>();
}
