import { DecimalPipe } from '@angular/common';
import { ChangeDetectionStrategy, Component, computed, inject, input, linkedSignal, output } from '@angular/core';
import { Router } from '@angular/router';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { chevronDown, chevronForward, star } from 'ionicons/icons';

import { SoundService } from '@/core/feedback/sound-service';
import { ToastService } from '@/core/feedback/toast-service';
import { Icon } from '@/core/icon';
import { ModalController } from '@/core/overlays/modal-controller';
import { Id } from '@/core/records/common';
import { sameId } from '@/core/records/same-id';
import { UserService } from '@/core/user/user-service';
import { OrderSyncService } from '@/realtime/order-sync-service';
import { PopoverService } from '@/shared/popovers/popover-service';
import { Datetime } from '@/shared/status/datetime';

import { openOrderReview } from './open-order-review';
import { openShopCommentSortModal } from './open-shop-comment-sort-modal';
import { ShopCommentInfo } from './records';

const pause = 300;

/** A shop's rating and counts, with filter and order of the reviews below. */
@Component({
  selector: 'app-review-header',
  imports: [DecimalPipe, Icon, TranslatePipe],
  templateUrl: './review-header.html',
  styleUrl: './review-header.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ReviewHeader {
  private readonly datetime = inject(Datetime);
  private readonly modals = inject(ModalController);
  private readonly orderSyncService = inject(OrderSyncService);
  private readonly popoverService = inject(PopoverService);
  private readonly router = inject(Router);
  private readonly soundService = inject(SoundService);
  private readonly toastService = inject(ToastService);
  private readonly translate = inject(TranslateService);
  private readonly userService = inject(UserService);
  protected readonly icons = { chevronDown, chevronForward, star };

  readonly shopCommentInfo = input<ShopCommentInfo>();
  readonly shopId = input.required<Id>();
  readonly sortName = input('');
  readonly isOnlyPhotoReview = input(false);
  readonly IsOnlyPhotoReviewChange = output<boolean>();
  readonly ClickSort = output<string>();

  protected readonly order = linkedSignal(() => this.sortName());
  protected readonly isOnlyPhoto = linkedSignal(() => this.isOnlyPhotoReview());
  protected readonly rate = computed(() => this.shopCommentInfo()?.rate ?? 0);
  protected readonly bars = computed(() => {
    const { rating_count, comments_count } = this.shopCommentInfo() ?? {};
    return ([5, 4, 3, 2, 1] as const).map((stars) => {
      const count = rating_count?.[`rating_${stars}`] ?? 0;
      return { stars, count, share: count / (comments_count || 1) };
    });
  });
  protected readonly orders = computed(() => this.shopCommentInfo()?.shop_comment_sort_options ?? []);
  protected readonly orderLabel = computed(
    () =>
      this.orders()
        .find(({ value }) => value === this.order())
        ?.label.trim() ?? this.order(),
  );

  /** Writes about the last order without a review; if that can't be reviewed, older ones aren't tried. */
  protected async write(): Promise<void> {
    if (!(await this.userService.getCurrentUser())) {
      await this.router.navigateByUrl('/session/login');
      return;
    }
    const order = this.orderSyncService
      .completedOrders()
      .find(({ shop_id, saved_point }) => sameId(shop_id, this.shopId()) && !saved_point);
    if (!order) {
      void this.toastService.warningMiddleToast('주문 후 리뷰작성이 가능합니다');
    } else if (!this.datetime.isReview(Number(order.timestamp))) {
      void this.toastService.warningMiddleToast('주문 종료 후 3일 이내에 작성하셔야 합니다');
    } else {
      await openOrderReview(this.modals, order, this.translate.getCurrentLang());
    }
  }

  protected explain(event: Event): void {
    void this.popoverService.openHintPopover(
      event,
      '작성된 모든 리뷰는 리뷰 모니터링 시스템에 의해 모니터링되며, 확인한 리뷰에 이상이 없는 경우 즉시 공개됩니다. 리뷰가 보이지 않을 경우 잠시만 기다려주세요.',
    );
  }

  protected filter(isOnlyPhoto: boolean): void {
    this.isOnlyPhoto.set(isOnlyPhoto);
    // A pause to see the mark, and perhaps take it off again.
    setTimeout(() => this.IsOnlyPhotoReviewChange.emit(this.isOnlyPhoto()), pause);
  }

  protected async sort(): Promise<void> {
    void this.soundService.playSelection();
    const chosen = await openShopCommentSortModal(this.modals, this.order(), this.orders());
    if (!chosen) return;
    this.order.set(chosen);
    this.ClickSort.emit(chosen);
  }
}
