import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';

import { TelephonePipe } from '@/core/format/telephone';
import { DeliveryOrder } from '@/core/records/order';
import { CallLink } from '@/shared/outside/call-link';

@Component({
  selector: 'app-agency-info-item',
  imports: [CallLink, TelephonePipe, TranslatePipe],
  template: `
    @let agency = deliveryOrder().agency;
    <h2>{{ '대행사정보' | translate }}</h2>
    <ul>
      <li>
        <strong>{{ agency?.name }}</strong>
      </li>
      <li class="line middle">
        <span>{{ agency?.telephone | telephone: agency?.calling_code }}</span>
        <a class="round-button" [appCall]="agency" [attr.aria-label]="'전화' | translate"></a>
      </li>
      <li>{{ agency?.address }}</li>
    </ul>
  `,
  styleUrl: './info-card.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class AgencyInfoItem {
  readonly deliveryOrder = input.required<DeliveryOrder>();
}
