import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { IonInfiniteScroll } from '@ionic/angular/ion-infinite-scroll';
import { IonInfiniteScrollContent } from '@ionic/angular/ion-infinite-scroll-content';

import { Empty } from '@/shared/lists/empty';
import { ListSkeleton } from '@/shared/lists/list-skeleton';
import { PagedList } from '@/shared/once/paged-list';

import { ShopComment } from './records';
import { ReviewUserItem } from './review-user-item';

/** What one person wrote about shops, and as a shop. */
@Component({
  selector: 'app-author-reviews',
  imports: [Empty, IonInfiniteScroll, IonInfiniteScrollContent, ListSkeleton, ReviewUserItem],
  template: `
    @let all = list();
    @if (all.waiting()) {
      <app-list-skeleton type="review" />
    } @else if (all.failed() && !all.rows().length) {
      <app-empty
        [empty]="{ title: '리뷰를 불러오지 못했습니다', button_text: '다시 시도', button_event: 'add_comment' }"
        (AddComment)="all.restart()"
      />
    } @else if (all.empty()) {
      <app-empty [empty]="{ title: empty(), image_name: 'data-empty.png' }" />
    }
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
