import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { callOutline } from 'ionicons/icons';

import { TelephonePipe } from '@/core/format/telephone';
import { DeliveryOrder } from '@/core/records/order';
import { RowIcon } from '@/shared/lists/row-icon';

@Component({
  selector: 'app-agency-info-item',
  imports: [RowIcon, TelephonePipe, TranslatePipe],
  template: `
    @let agency = deliveryOrder().agency;
    <h2>{{ '대행사정보' | translate }}</h2>
    <ul>
      <li>
        <strong>{{ agency?.name }}</strong>
      </li>
      <li class="line middle">
        <span>{{ agency?.telephone | telephone: agency?.calling_code }}</span>
        <a
          class="round-button"
          [href]="'tel:+' + agency?.calling_code + agency?.telephone"
          [attr.aria-label]="'전화' | translate"
        >
          <app-row-icon [icon]="icon" />
        </a>
      </li>
      <li>{{ agency?.address }}</li>
    </ul>
  `,
  styleUrl: './info-card.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class AgencyInfoItem {
  protected readonly icon = callOutline;
  readonly deliveryOrder = input.required<DeliveryOrder>();
}
