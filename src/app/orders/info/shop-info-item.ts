import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';

import { TelephonePipe } from '@/core/format/telephone';
import { Order } from '@/core/records/order';
import { CallLink } from '@/shared/outside/call-link';

@Component({
  selector: 'app-shop-info-item',
  imports: [CallLink, TelephonePipe, TranslatePipe],
  template: `
    @let shop = order().shop;
    <h2>{{ '상점정보' | translate }}</h2>
    <ul>
      <li>
        <strong>{{ shop?.name ?? ('삭제된상점' | translate) }}</strong>
      </li>
      @if (shop?.telephone) {
        <li class="line middle">
          <span>{{ shop?.telephone | telephone: shop?.calling_code }}</span>
          <a class="round-button" [appCall]="shop" [attr.aria-label]="'전화' | translate"></a>
        </li>
      }
      <li>{{ shop?.address }}</li>
    </ul>
  `,
  styleUrl: './info-card.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ShopInfoItem {
  readonly order = input.required<Partial<Order>>();
}
