import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { IonInfiniteScroll } from '@ionic/angular/ion-infinite-scroll';
import { IonInfiniteScrollContent } from '@ionic/angular/ion-infinite-scroll-content';

import { ListState } from '@/shared/lists/list-state';
import { PagedList } from '@/shared/once/paged-list';

import { ShopComment } from './records';
import { ReviewUserItem } from './review-user-item';

/** What one person wrote about shops, and as a shop. */
@Component({
  selector: 'app-author-reviews',
  imports: [IonInfiniteScroll, IonInfiniteScrollContent, ListState, ReviewUserItem],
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
    @if (!all.ended() && all.rows().length) {
      <ion-infinite-scroll threshold="30%" (ionInfinite)="all.next($event)">
        <ion-infinite-scroll-content />
      </ion-infinite-scroll>
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class AuthorReviews {
  readonly list = input.required<PagedList<ShopComment>>();
  readonly empty = input.required<string>();
}
