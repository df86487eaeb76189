import { ChangeDetectionStrategy, Component, inject, input, linkedSignal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { Router } from '@angular/router';

import { sameId } from '@/core/records/same-id';
import { StarRating } from '@/shared/popovers/star-rating';
import { Markup } from '@/shared/text/markup';

import { ShopComment } from './records';
import { ShopCommentEventService } from './shop-comment-event-service';
import { maskedName, readText } from './sight';

@Component({
  selector: 'app-recommend-review-item',
  imports: [Markup, StarRating],
  template: `
    <button type="button" [class.fixed]="fixedHeight()" (click)="open()">
      <span class="text">
        <strong class="cut">{{ review().shop_name }}</strong>
        <span class="by muted">
          {{ maskedName(review()) }}
          <app-star-rating [rating]="review().rating ?? 0" [readonly]="true" size="small" />
        </span>
        <span class="cut-2" [appMarkup]="readText(review())"></span>
      </span>
      @if (review().thumb_url; as picture) {
        <img [src]="picture" alt="" width="70" height="70" loading="lazy" />
      }
    </button>
  `,
  styleUrl: './recommend-review-item.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class RecommendReviewItem {
  private readonly router = inject(Router);

  protected readonly maskedName = maskedName;
  protected readonly readText = readText;

  readonly shopComment = input.required<ShopComment>();
  readonly fixedHeight = input(false);
  protected readonly review = linkedSignal(() => this.shopComment());

  constructor() {
    inject(ShopCommentEventService)
      .getShopCommentUpdatedObservable()
      .pipe(takeUntilDestroyed())
      .subscribe(({ id, comment, trans_text, rating, thumb_url }) => {
        if (!sameId(id, this.review().id)) return;
        this.review.update((one) => ({ ...one, comment, trans_text, rating, thumb_url }));
      });
  }

  protected open(): void {
    const { id, shop_id } = this.review();
    if (id) void this.router.navigate(['/shops', shop_id, 'reviews'], { queryParams: { shop_category_id: '' } });
  }
}
