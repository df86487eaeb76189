import { ChangeDetectionStrategy, Component, inject, input } from '@angular/core';
import { RouterLink } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';

import { DateToTimePipe } from '@/core/format/date-to-time';
import { Pages } from '@/core/pages';
import { Shop } from '@/core/records/shop';
import { ShopLink } from '@/shared/small/shop-link';
import { ReplaceSpecialCharPipe } from '@/shared/text/plain-text';

@Component({
  selector: 'app-thumb-shops-item',
  imports: [DateToTimePipe, ReplaceSpecialCharPipe, RouterLink, ShopLink, TranslatePipe],
  template: `
    @for (shop of shops(); track shop.id) {
      <a [appShopLink]="shop">
        <span class="picture">
          <img [src]="shop.thumb_url || 'assets/images/no-image.png'" alt="" width="125" height="125" loading="lazy" />
          @if (shop.is_discount && shop.discount > 0) {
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
    @if (total() > 9 && pages.has(link())) {
      <a [routerLink]="link()" [attr.aria-label]="'전체보기' | translate">
        <span class="picture"
          ><img src="assets/images/more-view.png" alt="" width="125" height="125" loading="lazy"
        /></span>
      </a>
    }
  `,
  styleUrl: './tiles.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ThumbShopsItem {
  protected readonly pages = inject(Pages);

  readonly shops = input<Shop[]>([]);
  readonly total = input(0);
  readonly link = input('');
  readonly subTitle = input('');
}
