import { ChangeDetectionStrategy, Component, input } from '@angular/core';

import { ListState } from '@/shared/lists/list-state';
import { MoreRows } from '@/shared/lists/more-rows';
import { PagedList } from '@/shared/once/paged-list';

import { ShopComment } from './records';
import { ReviewUserItem } from './review-user-item';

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
}
