import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { callOutline } from 'ionicons/icons';

import { TelephonePipe } from '@/core/format/telephone';
import { Order } from '@/core/records/order';
import { RowIcon } from '@/shared/lists/row-icon';

@Component({
  selector: 'app-shop-info-item',
  imports: [RowIcon, TelephonePipe, TranslatePipe],
  template: `
    @let shop = order().shop;
    <h2>{{ '상점정보' | translate }}</h2>
    <ul>
      <li>
        <strong>{{ shop.name }}</strong>
      </li>
      <li class="line middle">
        <span>{{ shop.telephone | telephone: shop.calling_code }}</span>
        <a
          class="round-button"
          [href]="'tel:+' + shop.calling_code + shop.telephone"
          [attr.aria-label]="'전화' | translate"
        >
          <app-row-icon [icon]="icon" />
        </a>
      </li>
      <li>{{ shop.address }}</li>
    </ul>
  `,
  styleUrl: './info-card.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ShopInfoItem {
  protected readonly icon = callOutline;
  readonly order = input.required<Order>();
}
