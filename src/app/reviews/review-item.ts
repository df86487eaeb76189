import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import { Router, RouterLink } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { createOutline } from 'ionicons/icons';

import { Icon } from '@/core/icon';
import { ModalController } from '@/core/overlays/modal-controller';
import { Id } from '@/core/records/common';
import { Product } from '@/core/records/product';
import { ProductModalOpener } from '@/shared/cart/product-modal-opener';
import { ImageItem } from '@/shared/photos/image-item';
import { StarRating } from '@/shared/popovers/star-rating';
import { DateToDayPipe } from '@/shared/text/date-to-day';

import { openCommentSaveModal } from './open-comment-save-modal';
import { Reader } from './reader';
import { ShopComment } from './records';
import { ReviewPhotos } from './review-photos';
import { ReviewText } from './review-text';
import { maskedName, runsShop } from './sight';

/** One review, or the shop's answer to one. A shop's list names the author, a person's list the shop. */
@Component({
  selector: 'app-review-item',
  imports: [DateToDayPipe, Icon, ImageItem, ReviewText, RouterLink, StarRating, TranslatePipe],
  templateUrl: './review-item.html',
  styleUrl: './review-item.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ReviewItem {
  private readonly modals = inject(ModalController);
  private readonly productModalOpener = inject(ProductModalOpener);
  private readonly router = inject(Router);
  protected readonly photos = inject(ReviewPhotos);
  protected readonly reader = inject(Reader);
  protected readonly icon = createOutline;

  readonly shopComment = input.required<ShopComment>();
  readonly type = input<'shops' | 'users'>('shops');
  readonly ownerId = input<Id>();
  readonly masterId = input<Id>();

  protected readonly isAnswer = computed(() => !!this.shopComment().parent_id);
  protected readonly isByShop = computed(() =>
    runsShop({ id: this.shopComment().user_id }, this.ownerId(), this.masterId()),
  );
  protected readonly author = computed(() => maskedName(this.shopComment()));
  protected readonly products = computed(() =>
    this.isAnswer() ? [] : (this.shopComment().order_items ?? []).flatMap(({ product }) => product ?? []),
  );
  protected readonly isReadable = computed(() => !this.shopComment().is_owner || !!this.reader.user());

  /** By its id alone: a review may know no price of the dish, which would show as free until it is loaded. */
  protected open({ id, shop_id }: Product): void {
    void this.productModalOpener.open({ id, shop_id });
  }

  protected async edit(): Promise<void> {
    if (!this.reader.user()) {
      await this.router.navigateByUrl('/session/login');
      return;
    }
    const { id, shop_id, shop_name, order_id, parent_id, ancestors } = this.shopComment();
    await openCommentSaveModal(this.modals, {
      shopCommentId: id!,
      shopId: shop_id!,
      shopName: shop_name,
      orderId: order_id,
      ownerId: this.ownerId(),
      parentShopComment: parent_id ? ancestors?.[0] : undefined,
    });
  }
}
