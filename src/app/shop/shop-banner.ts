import { ChangeDetectionStrategy, Component, inject, input } from '@angular/core';

import { Film } from '@/core/records/product';
import { Carousel } from '@/shared/lists/carousel';
import { Video } from '@/shared/photos/video';
import { BrowserService } from '@/shared/small/browser-service';

import { filmSource } from './film';

/** The shop's films at the top of its page. */
@Component({
  selector: 'app-shop-banner',
  imports: [Carousel, Video],
  template: `
    <app-carousel [items]="videos()" [every]="5000">
      <ng-template let-film>
        <app-video
          cssClass="shop-banner"
          [bannerHeight]="height"
          [key]="film.id"
          [controls]="['mute']"
          [isAutoPlay]="true"
          [fullUrl]="film.hls_url"
          [sources]="source(film)"
          [poster]="film.poster_thumb_url"
        />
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
  protected readonly source = filmSource;
}
