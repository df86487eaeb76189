import { ChangeDetectionStrategy, Component, computed, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';

import { RecommendReviewItem } from '@/reviews/recommend-review-item';
import { ShopComment } from '@/reviews/records';
import { Carousel } from '@/shared/lists/carousel';

/** Recommended reviews, two above each other: the first half of them stands in the upper row. */
@Component({
  selector: 'app-review-banner',
  imports: [Carousel, RecommendReviewItem, TranslatePipe],
  template: `
    <app-carousel [items]="columns()" [label]="'추천 리뷰' | translate">
      <ng-template let-column>
        @for (review of column; track review.id) {
          <app-recommend-review-item [shopComment]="review" [fixedHeight]="true" />
        }
      </ng-template>
    </app-carousel>
  `,
  styles: `
    app-carousel {
      --dot: var(--muted);

      padding-bottom: var(--space-6);

      @media (min-width: 769px) {
        --slide: calc(50% - 1px);
        --slide-gap: 2px;
      }
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ReviewBanner {
  readonly shopComments = input<ShopComment[]>([]);

  protected readonly columns = computed(() => {
    const reviews = this.shopComments();
    const half = Math.ceil(reviews.length / 2);
    return reviews.slice(0, half).map((review, i) => [review, reviews[half + i]].filter(Boolean));
  });
}
