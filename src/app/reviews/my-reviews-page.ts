import { ChangeDetectionStrategy, Component, OnInit, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { IonContent } from '@ionic/angular/ion-content';
import { IonRefresher } from '@ionic/angular/ion-refresher';
import { IonRefresherContent } from '@ionic/angular/ion-refresher-content';

import { sameId } from '@/core/records/same-id';
import { CartButton } from '@/shared/cart/cart-button';
import { CartOpen } from '@/shared/cart/cart-open';
import { pagedList } from '@/shared/once/paged-list';
import { pullToRefresh } from '@/shared/once/pull';
import { PageHeader } from '@/shared/page/page-header';

import { AuthorReviews } from './author-reviews';
import { ShopComment } from './records';
import { ShopCommentEventService } from './shop-comment-event-service';
import { ShopCommentService } from './shop-comment-service';

/** What the signed-in user wrote, as a customer and for the own shops. */
@Component({
  selector: 'app-my-reviews',
  imports: [AuthorReviews, CartButton, CartOpen, IonContent, IonRefresher, IonRefresherContent, PageHeader],
  template: `
    <ion-header appPage="내리뷰" />
    <ion-content [scrollEvents]="true" appCartOpen [cart]="cart.element" [isBlock]="cart.isEmpty()">
      <ion-refresher slot="fixed" (ionRefresh)="pull($event)"><ion-refresher-content /></ion-refresher>
      <app-author-reviews [list]="list" empty="리뷰 정보가 없어요" />
      <app-cart-button #cart slot="fixed" page="/cart" />
    </ion-content>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class MyReviewsPage implements OnInit {
  private readonly service = inject(ShopCommentService);

  protected readonly list = pagedList((page) => this.service.getMyReviews({ page, sort_name: 'resent' }));
  protected readonly pull = pullToRefresh((event) => this.list.refresh(event));

  constructor() {
    inject(ShopCommentEventService)
      .getShopCommentUpdatedObservable()
      .pipe(takeUntilDestroyed())
      .subscribe((review) =>
        this.list.rows.update((rows) =>
          [edited(review), ...(review.descendants ?? []).slice(0, 1).map(worded)].reduce(withChanged, rows),
        ),
      );
  }

  ngOnInit(): void {
    void this.list.refresh();
  }
}

const worded = ({ id, comment, origin_comment, trans_text }: ShopComment): ShopComment => ({
  id,
  comment,
  origin_comment,
  trans_text,
});

/** Only what the editor changes: the rest of its answer isn't what lists show. */
const edited = (review: ShopComment): ShopComment => {
  const { rating, files, is_owner, is_pending } = review;
  return { ...worded(review), rating, files, is_owner, is_pending };
};

/** Wherever the list shows that review: as an entry, as its answer, or as what is answered. */
function withChanged(rows: ShopComment[], changed: ShopComment): ShopComment[] {
  return rows.map((row) => ({
    ...row,
    ...(sameId(row.id, changed.id) && changed),
    descendants: row.descendants && withChanged(row.descendants, changed),
    ancestors: row.ancestors && withChanged(row.ancestors, changed),
  }));
}
