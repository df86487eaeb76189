import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';

import { MycurrencyPipe } from '@/core/format/mycurrency';
import { DeliveryOrder } from '@/core/records/order';

/** What an agency asks for a delivery, and how that comes about. */
@Component({
  selector: 'app-delivery-info-item',
  imports: [MycurrencyPipe, TranslatePipe],
  template: `
    @let job = deliveryOrder();
    <h2>{{ '배달정보' | translate }}</h2>
    <ul>
      <li class="line">
        <span>{{ job.base_ship_price | mycurrency: job.currency }}</span>
        <span class="note">{{ '기본|요금' | translate }}</span>
      </li>
      <li class="line">
        <span>{{ job.add_delivery_distance }} Km</span>
        <span class="note">{{ '요금추가지점' | translate }}</span>
      </li>
      @if (job.each_distance && job.each_distance_price) {
        <li>
          {{
            'eachKM 마다 price 추가'
              | translate: { each: job.each_distance, price: job.each_distance_price | mycurrency: job.currency }
          }}
        </li>
      }
      <li class="line">
        <strong>{{ job.grand_total | mycurrency: job.currency }}</strong>
        <span class="note">{{ '배달대행팁' | translate }}</span>
      </li>
    </ul>
  `,
  styleUrl: './info-card.scss',
  styles: `
    strong {
      color: var(--brand);
      font-size: var(--text-l);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DeliveryInfoItem {
  readonly deliveryOrder = input.required<DeliveryOrder>();
}
