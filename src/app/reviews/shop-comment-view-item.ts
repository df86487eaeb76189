import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';

import { ImageItem } from '@/shared/photos/image-item';
import { StarRating } from '@/shared/popovers/star-rating';
import { DateToDayPipe } from '@/shared/text/date-to-day';

import { ShopComment } from './records';
import { ReviewPhotos } from './review-photos';
import { ReviewText } from './review-text';
import { maskedName } from './sight';

/** A review beside a product, only to be read. Without a record it shows the shape of one that is still loading. */
@Component({
  selector: 'app-shop-comment-view-item',
  imports: [DateToDayPipe, ImageItem, ReviewText, StarRating],
  template: `
    @let review = shopComment();
    <app-image-item
      [files]="review?.files ?? []"
      [text]="review?.comment ?? ''"
      [isRadius]="false"
      (ClickImageIndex)="photos.open(review!, $event)"
    />
    <div>
      @if (review?.user_name) {
        <header>
          <strong>{{ maskedName(review!) }}</strong>
          <small class="muted">{{ review!.created_at | dateToDay }}</small>
        </header>
        <app-star-rating size="small" [readonly]="true" [rating]="review!.rating ?? 0" />
        <small class="muted">{{ products() }}</small>
      } @else {
        <i style="width: 40%"></i>
        <i style="width: 60%"></i>
      }
      @if (review?.comment) {
        <app-review-text [shopComment]="review!" />
      } @else if (!review) {
        <i style="width: 80%"></i>
        <i style="width: 70%"></i>
        <i style="width: 65%"></i>
      }
    </div>
  `,
  styles: `
    :host {
      display: block;
      content-visibility: auto;
      contain-intrinsic-size: auto 400px;
    }

    div {
      display: grid;
      justify-items: start;
      gap: var(--space-2);
      padding: var(--space-4) var(--edge) var(--space-6);
    }

    header {
      display: flex;
      justify-content: space-between;
      width: 100%;
    }

    i {
      height: 14px;
      border-radius: var(--radius-tag);
      background: var(--ground);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ShopCommentViewItem {
  protected readonly photos = inject(ReviewPhotos);
  protected readonly maskedName = maskedName;

  readonly shopComment = input<ShopComment>();
  protected readonly products = computed(() =>
    (this.shopComment()?.order_items ?? []).map(({ product }) => product?.name ?? '').join(', '),
  );
}
