import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';

import { RecordFile } from '@/core/records/common';
import { Film, Product } from '@/core/records/product';
import { BrowserService } from '@/shared/lists/browser-service';
import { Carousel } from '@/shared/lists/carousel';

import { FilmView } from './film-view';
import { ProductPhotos } from './product-photos';

interface Slide {
  film?: Film;
  file?: RecordFile;
  index: number;
}

/** A product's films and pictures, films first. */
@Component({
  selector: 'app-product-banner',
  imports: [Carousel, FilmView, TranslatePipe],
  template: `
    <app-carousel class="several" [items]="slides()">
      <ng-template let-slide>
        @if (slide.film; as film) {
          <app-film [film]="film" [height]="height" />
        } @else {
          <button type="button" [attr.aria-label]="'사진' | translate" (click)="photos.open(product(), slide.index)">
            <img [src]="slide.file.url || 'assets/images/no-image.png'" alt="" [style.height.px]="height" />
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
      display: block;
      width: 100%;
    }

    img {
      display: block;
      width: 100%;
      object-fit: cover;
    }
  `,
  host: { '[style.height.px]': 'height' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ProductBanner {
  protected readonly photos = inject(ProductPhotos);
  readonly videos = input<readonly Film[]>([]);
  readonly product = input.required<Product>();

  protected readonly height = inject(BrowserService).getHeightByRatio(1.7);
  protected readonly slides = computed<Slide[]>(() => [
    ...this.videos().map((film, index) => ({ film, index })),
    ...(this.product().files ?? []).map((file, index) => ({ file, index })),
  ]);
}
