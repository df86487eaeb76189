import { ChangeDetectionStrategy, Component, inject, input, output, viewChild } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { delay } from 'rxjs';

import { sameId } from '@/core/records/same-id';
import { ShopListItem } from '@/core/records/shop-list-item';
import { ShopItem } from '@/home/lists/shop-item';
import { Carousel } from '@/shared/lists/carousel';

import { BannerEventService } from './service-map-events';

/** The shops of the map, one after the other under it. */
@Component({
  selector: 'app-shops-slide',
  imports: [Carousel, ShopItem],
  template: `
    @if (shops().length) {
      <app-carousel class="several" [items]="shops()" (rested)="ChangeShopSlide.emit(shops()[$event])">
        <ng-template let-shop><app-shop-item [shop]="shop" [lines]="false" [havePage]="true" /></ng-template>
      </app-carousel>
    }
  `,
  styles: `
    app-carousel {
      --dot: var(--brand);

      padding-bottom: var(--space-5);
      border-top: 1px solid var(--line);
      background: var(--card);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ShopsSlide {
  readonly shops = input<ShopListItem[]>([]);
  readonly ChangeShopSlide = output<ShopListItem>();
  private readonly carousel = viewChild<Carousel<ShopListItem>>(Carousel);

  constructor() {
    inject(BannerEventService)
      .getShopBannerObservable()
      // The slides of a new list have to be there first.
      .pipe(delay(50), takeUntilDestroyed())
      .subscribe((shop) => this.carousel()?.show(this.shops().findIndex(({ id }) => sameId(id, shop.id))));
  }
}
