import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import { Router } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { alertCircleOutline, arrowUndoOutline, peopleOutline, pin, pinOutline } from 'ionicons/icons';

import { ToastService } from '@/core/feedback/toast-service';
import { Icon } from '@/core/icon';
import { ShopCustomerService } from '@/core/market/shop-customer-service';
import { ModalController } from '@/core/overlays/modal-controller';
import { Id } from '@/core/records/common';

import { busy } from '@/shared/once/busy';
import { openCommentSaveModal } from './open-comment-save-modal';
import { openComplaintSaveModal } from './open-complaint-save-modal';
import { Reader } from './reader';
import { ShopComment } from './records';
import { ReviewBlindItem } from './review-blind-item';
import { ReviewItem } from './review-item';
import { ReviewPin } from './review-pin';
import { Sight, runsShop, sightOf } from './sight';

interface Card {
  review: ShopComment;
  sight: Sight;
  isAnswer?: boolean;
}

/** An entry of a list of reviews: as much of it as the reader may see, and what the shop's people can do about it. */
@Component({
  selector: 'app-review-user-item',
  imports: [Icon, ReviewBlindItem, ReviewItem, TranslatePipe],
  templateUrl: './review-user-item.html',
  styleUrl: './review-user-item.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ReviewUserItem {
  private readonly modals = inject(ModalController);
  private readonly reader = inject(Reader);
  private readonly router = inject(Router);
  private readonly shopCustomerService = inject(ShopCustomerService);
  private readonly toastService = inject(ToastService);
  private readonly asking = busy();
  protected readonly icons = { alertCircleOutline, arrowUndoOutline, peopleOutline, pin, pinOutline };
  protected readonly pins = inject(ReviewPin);

  readonly shopComment = input.required<ShopComment>();
  readonly ownerId = input<Id>();
  readonly masterId = input<Id>();
  readonly type = input<'shops' | 'users'>('shops');

  private readonly runsShop = computed(() => runsShop(this.reader.user(), this.ownerId(), this.masterId()));
  protected readonly cards = computed(() => this.cardsOf(this.shopComment()));
  protected readonly hasActions = computed(() => this.runsShop() && this.cards()[0].sight === 'full');
  /** What the shop's people act on: under their own answer that is the customer's review, too. */
  protected readonly review = computed(() => this.shopComment().ancestors?.[0] ?? this.shopComment());

  protected async reply(): Promise<void> {
    const review = this.shopComment();
    if (review.ancestors?.length || review.descendants?.length) {
      void this.toastService.warningMiddleToast('이미 사장님 댓글이 작성되었습니다');
      return;
    }
    await openCommentSaveModal(this.modals, {
      shopCommentId: 'new',
      shopId: review.shop_id!,
      shopName: review.shop_name,
      orderId: review.order_id,
      ownerId: this.ownerId(),
      parentShopComment: review,
    });
  }

  protected async gotoCustomer(): Promise<void> {
    const { shop_id, user_id } = this.review();
    const ask = () => this.shopCustomerService.getShopCustomer(shop_id!, user_id!);
    const customer = await this.asking.run(ask).catch(() => undefined);
    if (!customer || this.asking.isLeft()) return;
    if (customer.id) await this.router.navigate(['/shop-manage/shop-customers', customer.id]);
    else void this.toastService.warningMiddleToast('고객정보가 없습니다');
  }

  protected async complain(): Promise<void> {
    const { id, shop_id, user_id } = this.review();
    const { data } = await openComplaintSaveModal(this.modals, {
      complaint_user_id: user_id!,
      comment_id: id,
      shop_id,
    });
    if (data && data.state !== 'close') void this.toastService.successTopToast('신고 내용이 접수되었습니다');
  }

  /** An answer is hidden with its review, whose words it would give away. */
  private cardsOf(entry: ShopComment): Card[] {
    const card = (review: ShopComment, isAnswer?: boolean): Card => ({
      review,
      isAnswer,
      sight: sightOf(review, this.reader.user(), this.ownerId(), this.masterId()),
    });
    const answered = this.type() === 'users' && !entry.is_blind ? entry.ancestors?.[0] : undefined;
    const first = card(answered ?? entry);
    if (first.sight !== 'full') return [first];
    const answers = answered ? [entry] : (entry.descendants ?? []);
    return [first, ...answers.map((answer) => card(answer, true))];
  }
}
