import { ChangeDetectionStrategy, Component, computed, inject, input, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';

import { Film } from '@/core/records/product';
import { BrowserService } from '@/shared/lists/browser-service';
import { Carousel } from '@/shared/lists/carousel';
import { FilmView } from '@/shop/product/film-view';

import { ShopTabBanner as Picture } from './records';

interface Slide {
  film?: Film;
  picture: Picture;
}

/** The films and pictures over a tab. A picture may lead somewhere. */
@Component({
  selector: 'app-shop-tab-banner',
  imports: [Carousel, FilmView, TranslatePipe],
  template: `
    <app-carousel [class.several]="slides().length > 1" [items]="slides()" [every]="stay">
      <ng-template let-slide>
        @if (slide.film; as film) {
          <app-film [film]="film" [height]="height" />
        } @else {
          <button
            type="button"
            [attr.aria-label]="'이벤트' | translate"
            (click)="ClickShopTabBanner.emit(slide.picture)"
          >
            <img [src]="slide.picture.thumb_url || 'assets/images/no-image.png'" alt="" [style.height.px]="height" />
            @if (isTest()) {
              <span class="tag">{{ slide.picture.id }}</span>
            }
          </button>
        }
      </ng-template>
    </app-carousel>
  `,
  styles: `
    :host {
      display: block;
    }

    button {
      position: relative;
      display: block;
      width: 100%;
      background: var(--ground);
    }

    img {
      display: block;
      width: 100%;
      object-fit: cover;
    }

    .tag {
      position: absolute;
      top: var(--space-1);
      right: var(--space-1);
    }
  `,
  host: { '[style.height.px]': 'height' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ShopTabBanner {
  readonly videos = input<readonly Film[]>([]);
  readonly shopTabBanners = input<readonly Picture[]>([]);
  readonly isTest = input(false);
  readonly ClickShopTabBanner = output<Picture>();

  /** A film lasts longer than a look at a picture. */
  protected readonly stay = ({ film }: Slide) => (film ? 10_000 : 5000);
  protected readonly height = inject(BrowserService).getHeightByRatio();
  protected readonly slides = computed<Slide[]>(() => [
    ...this.videos().map((film) => ({ film, picture: {} })),
    ...this.shopTabBanners().map((picture) => ({ picture })),
  ]);
}
