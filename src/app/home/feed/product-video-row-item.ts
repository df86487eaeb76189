import { NgTemplateOutlet } from '@angular/common';
import {
  ChangeDetectionStrategy,
  Component,
  ElementRef,
  computed,
  effect,
  inject,
  input,
  viewChild,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { videocam } from 'ionicons/icons';

import { Icon } from '@/core/icon';
import { BrowserService } from '@/shared/lists/browser-service';
import { RowPicture } from '@/shared/lists/row-picture';
import { ShopLink } from '@/shared/lists/shop-link';
import { Video, canStream } from '@/shared/photos/video';
import { VideoEventService } from '@/shared/photos/video-event-service';
import { ProductLink } from '@/shop/product/product-link';

import type { PickGridConfig, PickRow } from './pick-rows';
import { Stage } from './stage';

/** Two lines of dishes, or a film with dishes beside it. */
@Component({
  selector: 'app-product-video-row-item',
  imports: [Icon, NgTemplateOutlet, ProductLink, RowPicture, ShopLink, Video],
  templateUrl: './product-video-row-item.html',
  styleUrl: './product-video-row-item.scss',
  host: { '[style.height.px]': 'rowHeight()' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ProductVideoRowItem {
  private readonly browserService = inject(BrowserService);
  private readonly stage = inject(Stage);
  private readonly place = viewChild<ElementRef<HTMLElement>>('place');
  private readonly player = viewChild(Video);
  protected readonly videocam = videocam;

  readonly rows = input.required<PickRow>();
  readonly rowHeight = input(260);
  readonly config = input.required<PickGridConfig>();

  protected readonly products = computed(() =>
    this.rows().flatMap((cell) => (cell.kind === 'product' ? [cell.record] : [])),
  );
  protected readonly film = computed(() => this.rows().find((cell) => cell.kind === 'video'));
  private readonly video = computed(() => this.film()?.record);

  /** In twelfths, as the whole grid is. */
  protected readonly spans = computed(() => {
    const { product_per_row: row, product_per_video: film } = this.config();
    if (!this.film()) return { products: 12, product: this.browserService.getGirdProductItemSize(row), film: 0 };
    const { videoSize, productSize } = this.browserService.getProductVideoColSizes(row, film);
    const product = this.browserService.getGridProductItemSizeHasVideo(row, film);
    return { products: productSize, product, film: videoSize };
  });

  /** What the film leads to: its dish, or else its shop. */
  protected readonly product = computed(() => {
    const { product_id: id, shop_id, product } = this.video() ?? {};
    return id ? { price: 0, ...product, id, shop_id } : undefined;
  });
  protected readonly shop = computed(() => ({ ...this.video()?.shop, id: this.video()?.shop_id }));

  protected readonly isPlaying = computed(() => {
    const place = this.place()?.nativeElement;
    return canStream && !!place && this.stage.current() === place;
  });
  protected readonly sources = computed(() => [{ src: this.video()?.hls_thumb_url ?? '', type: 'video' }]);

  constructor() {
    effect((cleanUp) => {
      const place = this.place();
      if (place) cleanUp(this.stage.watch(place.nativeElement));
    });
    inject(VideoEventService)
      .getPostPauseObservable()
      .pipe(takeUntilDestroyed())
      .subscribe(() => this.player()?.pause());
  }
}
