import { ChangeDetectionStrategy, Component, OnInit, inject, input, signal } from '@angular/core';
import { Router, RouterLink } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { tap } from 'rxjs';

import { ShopService } from '@/core/market/shop-service';
import { ModalController } from '@/core/overlays/modal-controller';
import { Id } from '@/core/records/common';
import { Shop } from '@/core/records/shop';
import { UserService } from '@/core/user/user-service';
import { openCommentSaveModal } from '@/reviews/open-comment-save-modal';
import { ShopComment } from '@/reviews/records';
import { ReviewHeader } from '@/reviews/review-header';
import { ReviewPinItem } from '@/reviews/review-pin-item';
import { ReviewUserItem } from '@/reviews/review-user-item';
import { shopReviews } from '@/reviews/shop-reviews';
import { Empty } from '@/shared/lists/empty';
import { ListSkeleton } from '@/shared/lists/list-skeleton';
import { CollapsibleMessage } from '@/shared/photos/collapsible-message';

/** The first reviews of a shop, on its own page. */
@Component({
  selector: 'app-shop-reviews',
  imports: [
    CollapsibleMessage,
    Empty,
    ListSkeleton,
    ReviewHeader,
    ReviewPinItem,
    ReviewUserItem,
    RouterLink,
    TranslatePipe,
  ],
  template: `
    @if (reviews.info(); as info) {
      @if (description(); as text) {
        <app-collapsible-message [message]="text" />
      }
      <app-review-header
        [shopCommentInfo]="info"
        [shopId]="id()"
        [sortName]="reviews.sortName()"
        [isOnlyPhotoReview]="reviews.isOnlyPhotoReview()"
        (ClickSort)="reviews.sortName.set($event); reviews.reload()"
        (IsOnlyPhotoReviewChange)="reviews.isOnlyPhotoReview.set($event); reviews.reload()"
      />
      @if (reviews.pinned(); as pinned) {
        <app-review-pin-item [shopComment]="pinned" />
      }
      @for (review of reviews.list.rows(); track review.id) {
        <app-review-user-item
          [shopComment]="review"
          [ownerId]="shop()?.user_id ?? review.shop_owner_id"
          [masterId]="shop()?.master_user_id ?? review.shop_master_id"
        />
      }
      @if (reviews.list.empty()) {
        <app-empty
          [empty]="{
            title: '리뷰 정보가 없어요',
            button_text: info.comments_count ? '' : '첫 리뷰 남기기',
            button_event: 'add_comment',
          }"
          (AddComment)="addFirstComment()"
        />
      } @else if (reviews.list.rows().length < (info.comments_count ?? 0)) {
        <a
          class="button"
          [routerLink]="['/shops', id(), 'reviews']"
          [queryParams]="{ is_only_photo_review: reviews.isOnlyPhotoReview(), sort_name: reviews.sortName() }"
        >
          {{ '전체보기' | translate }}
        </a>
      }
    } @else if (reviews.list.failed()) {
      <app-empty
        [empty]="{ title: '리뷰를 불러오지 못했습니다', button_text: '다시 시도', button_event: 'add_comment' }"
        (AddComment)="reviews.list.restart()"
      />
    } @else {
      <app-list-skeleton type="shop-description" />
      <app-list-skeleton type="review-header" />
      <app-list-skeleton type="review" />
    }
  `,
  styles: `
    :host {
      display: block;
      max-width: 640px;
      margin: 0 auto;
    }

    app-collapsible-message {
      display: block;
      padding: var(--space-4) var(--edge) 0;
    }

    a {
      margin: var(--space-4) var(--edge) var(--space-8);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ShopReviews implements OnInit {
  private readonly modals = inject(ModalController);
  private readonly router = inject(Router);
  private readonly shopService = inject(ShopService);
  private readonly userService = inject(UserService);

  readonly id = input.required<Id>();
  readonly shop = input<Shop>();
  protected readonly description = signal<string | undefined>(undefined);
  protected readonly reviews = shopReviews({
    shopId: this.id,
    first: (params) =>
      this.shopService
        .getByIdDetailReviewInfo<ShopComment>(this.id(), params)
        .pipe(tap(({ description }) => this.description.set(description))),
    pinOrders: ['resent'],
  });

  ngOnInit(): void {
    void this.reviews.list.refresh();
  }

  protected async addFirstComment(): Promise<void> {
    if (!(await this.userService.getCurrentUser())) {
      await this.router.navigateByUrl('/session/login');
      return;
    }
    await openCommentSaveModal(this.modals, {
      shopCommentId: 'new',
      shopId: this.id(),
      shopName: this.shop()?.name,
      ownerId: this.shop()?.user_id,
      orderId: '',
    });
  }
}
