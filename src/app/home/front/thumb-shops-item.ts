import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';

import { DateToTimePipe } from '@/core/format/date-to-time';
import { Shop } from '@/core/records/shop';
import { ShopLink } from '@/shared/lists/shop-link';
import { ReplaceSpecialCharPipe } from '@/shared/text/plain-text';

import { MoreTile } from './more-tile';

/** A row of shops on the home tab. */
@Component({
  selector: 'app-thumb-shops-item',
  imports: [MoreTile, DateToTimePipe, ReplaceSpecialCharPipe, ShopLink, TranslatePipe],
  template: `
    @for (shop of shops(); track shop.id) {
      <a [appShopLink]="shop">
        <span class="picture">
          <img [src]="shop.thumb_url || 'assets/images/no-image.png'" alt="" width="125" height="125" loading="lazy" />
          @if (shop.is_discount && (shop.discount ?? 0) > 0) {
            <span class="label">{{ shop.discount }}%</span>
          }
        </span>
        <span class="name cut">{{ shop.name ?? '' | replaceSpecialChar }}</span>
        @if (subTitle() === 'is_order') {
          <span class="sub muted">
            @let from = shop.delivery_time_start_static | dateToTime;
            @let until = shop.delivery_time_end_static | dateToTime;
            {{ from === until ? ('24시간' | translate) : from + ' -' + until }}
          </span>
        }
      </a>
    }
    <app-more-tile [total]="total()" [link]="link()" />
  `,
  styleUrl: './tiles.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ThumbShopsItem {
  readonly shops = input<Shop[]>([]);
  readonly total = input(0);
  readonly link = input('');
  readonly subTitle = input('');
}
