import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import { RouterLink } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';

import { HomeIndex, HomeShopsProducts } from '@/core/records/home';
import { Shell } from '@/platform/shell';
import { ShopComment } from '@/reviews/records';
import { Markup } from '@/shared/text/markup';

import { DeviceImage } from './device-image';
import { HomeFooter } from './home-footer';
import { ItemHeader } from './item-header';
import { ReviewBanner } from './review-banner';
import { ShopPromotionItem } from './shop-promotion-item';
import { ThumbProductsItem } from './thumb-products-item';
import { ThumbShopsItem } from './thumb-shops-item';

/** The lower half of the home tab, which loads when somebody gets there. */
@Component({
  selector: 'app-home-rows',
  imports: [
    DeviceImage,
    HomeFooter,
    ItemHeader,
    Markup,
    ReviewBanner,
    RouterLink,
    ShopPromotionItem,
    ThumbProductsItem,
    ThumbShopsItem,
    TranslatePipe,
  ],
  templateUrl: './home-rows.html',
  styleUrl: './home-rows.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class HomeRows {
  protected readonly isNative = inject(Shell).isNative;

  readonly index = input.required<HomeIndex>();
  readonly rows = input.required<HomeShopsProducts>();

  protected readonly comments = computed(() => (this.rows().shop_comments ?? []) as ShopComment[]);
  protected readonly lastNotice = computed(() => this.index().last_notices?.at(-1));
  protected readonly lastPromotion = computed(() => this.index().last_promotions?.at(-1));
}
