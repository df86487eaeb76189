import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';

import { Order } from '@/core/records/order';
import { OrderStatusLabelPipe } from '@/shared/status/labels';
import { OrderStatusColorPipe } from '@/shared/status/order-status';

@Component({
  selector: 'app-order-status-info',
  imports: [OrderStatusColorPipe, OrderStatusLabelPipe, TranslatePipe],
  template: `
    @let order = this.order();
    <dl>
      <div>
        <dt>{{ '주문상태' | translate }}</dt>
        <dd>
          <span class="tag" [class]="order.status | orderStatusColor">
            {{ order.status | orderStatusLabel: order.status_options }}
          </span>
        </dd>
      </div>
      @if (order.reservation_date) {
        <div>
          <dt>{{ '예약요청일' | translate }}</dt>
          <dd class="strong">{{ order.reservation_date }}</dd>
        </div>
      }
    </dl>
  `,
  styleUrl: './info-card.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class OrderStatusInfo {
  readonly order = input.required<Order>();
}
