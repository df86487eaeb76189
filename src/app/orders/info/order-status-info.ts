import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';

import { ShopTimePipe } from '@/core/format/shop-time';
import { Order } from '@/core/records/order';
import { OrderStatusLabelPipe } from '@/shared/status/labels';
import { OrderStatusColorPipe } from '@/shared/status/order-status';
import { DateToDayPipe } from '@/shared/text/date-to-day';

@Component({
  selector: 'app-order-status-info',
  imports: [DateToDayPipe, OrderStatusColorPipe, OrderStatusLabelPipe, ShopTimePipe, TranslatePipe],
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
          <dd class="strong">
            {{ order.reservation_date | shopTime: order.shop?.timezone | dateToDay: '' : 'YYYY-MM-DD HH:mm' }}
          </dd>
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
