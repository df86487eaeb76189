import { ChangeDetectionStrategy, Component, inject, input } from '@angular/core';

import { Film } from '@/core/records/product';
import { BrowserService } from '@/shared/lists/browser-service';
import { Carousel } from '@/shared/lists/carousel';
import { FilmView } from '@/shop/product/film-view';

/** The shop's films at the top of its page. */
@Component({
  selector: 'app-shop-banner',
  imports: [Carousel, FilmView],
  template: `
    <app-carousel [class.several]="videos().length > 1" [items]="videos()" [every]="5000">
      <ng-template let-film>
        <app-film [film]="film" [height]="height" />
      </ng-template>
    </app-carousel>
  `,
  styles: `
    :host {
      display: block;
    }
  `,
  host: { '[style.height.px]': 'height' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ShopBanner {
  readonly videos = input<readonly Film[]>([]);
  protected readonly height = inject(BrowserService).getHeightByRatio(2);
}
