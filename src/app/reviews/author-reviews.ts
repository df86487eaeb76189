import { ChangeDetectionStrategy, Component, inject, input } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { Observable } from 'rxjs';

import { sameId } from '@/core/records/same-id';
import { ListState } from '@/shared/lists/list-state';
import { MoreRows } from '@/shared/lists/more-rows';
import { PagedList } from '@/shared/once/paged-list';

import { ShopComment } from './records';
import { ReviewUserItem } from './review-user-item';
import { ShopCommentEventService } from './shop-comment-event-service';
import { withAnswer } from './shop-reviews';

/** What one person wrote about shops, and as a shop. */
@Component({
  selector: 'app-author-reviews',
  imports: [ListState, MoreRows, ReviewUserItem],
  template: `
    @let all = list();
    <app-list-state [list]="all" skeleton="review" [none]="{ title: empty() }" failure="리뷰를 불러오지 못했습니다" />
    @for (review of all.rows(); track review.id) {
      <app-review-user-item
        type="users"
        [shopComment]="review"
        [ownerId]="review.shop_owner_id"
        [masterId]="review.shop_master_id"
      />
    }
    <app-more-rows [list]="all" />
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class AuthorReviews {
  readonly list = input.required<PagedList<ShopComment>>();
  readonly empty = input.required<string>();

  constructor() {
    const events = inject(ShopCommentEventService);
    const follow = (news: Observable<ShopComment>, change: (row: ShopComment, review: ShopComment) => ShopComment) =>
      news
        .pipe(takeUntilDestroyed())
        .subscribe((review) => this.list().rows.update((rows) => rows.map((row) => change(row, review))));
    // Without its answer here, the shop would write another one.
    follow(events.getShopCommentAddedObservable(), withAnswer);
    follow(events.getShopCommentPinUpdatedObservable(), (row, review) => ({
      ...withPin(row, review),
      ancestors: row.ancestors?.map((answered) => withPin(answered, review)),
    }));
  }
}

/** A shop has one pinned review at most. */
const withPin = (review: ShopComment, toggled: ShopComment): ShopComment =>
  sameId(review.shop_id, toggled.shop_id)
    ? { ...review, is_pin: !toggled.is_pin && sameId(review.id, toggled.id) }
    : review;
