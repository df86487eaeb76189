import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { star } from 'ionicons/icons';

import { Icon } from '@/core/icon';
import { ModalController } from '@/core/overlays/modal-controller';
import { Id } from '@/core/records/common';
import { DateToDayPipe } from '@/shared/text/date-to-day';

import { openProductCommentsModal, openProductShopCommentsModal } from './open-product-comments';
import { openShopCommentModal } from './open-shop-comment-modal';
import { ReviewedProduct } from './records';

/** Customers' pictures of a dish, and what they said about it in one line. */
@Component({
  selector: 'app-product-comments',
  imports: [DateToDayPipe, Icon, TranslatePipe],
  template: `
    @if (photos().length) {
      <div class="strip">
        @for (photo of photos(); track $index) {
          <button type="button" [attr.aria-label]="'리뷰' | translate" (click)="openReview(photo.shop_comment_id)">
            <img [src]="photo.url" alt="" width="96" height="96" loading="lazy" />
          </button>
        }
        @if (product().shop_comment_files?.[0]?.url; as first) {
          <button type="button" (click)="openReviews()">
            <img [src]="first" alt="" width="96" height="96" loading="lazy" />
            <span class="all">{{ '전체' | translate }}</span>
          </button>
        }
      </div>
    }
    @if (product().exist_comments?.length) {
      <div class="strip">
        @for (remark of product().exist_comments; track $index) {
          <div class="remark">
            <span class="cut-2">
              <app-icon [icon]="icon" [class.bad]="remark.rating === 1" /> {{ remark.comment }}
            </span>
            <small class="muted">{{ remark.created_at | dateToDay }}</small>
          </div>
        }
        <button class="remark more" type="button" (click)="openRemarks()">{{ '전체' | translate }}</button>
      </div>
    }
  `,
  styles: `
    .strip {
      display: flex;
      gap: var(--space-2);
      padding: var(--space-2) var(--edge);
      overflow-x: auto;
      scrollbar-width: var(--sideways-bar);
    }

    button {
      position: relative;
      flex: none;
    }

    img {
      display: block;
      border-radius: var(--radius-input);
      object-fit: cover;
    }

    .all {
      position: absolute;
      inset: 0;
      display: grid;
      place-items: center;
      border-radius: var(--radius-input);
      background: rgb(0 0 0 / 50%);
      color: #ffffff;
      font-weight: var(--weight-bold);
    }

    .remark {
      display: grid;
      flex: none;
      align-content: space-between;
      gap: var(--space-1);
      width: 200px;
      padding: var(--space-3);
      border: 1px solid var(--line);
      border-radius: var(--radius-input);
      background: var(--card);
      font-size: var(--text-s);
      word-break: normal;
    }

    .more {
      place-items: center;
      align-content: center;
      width: 72px;
      font-weight: var(--weight-bold);
    }

    app-icon {
      color: var(--star);
      vertical-align: -2px;
    }

    .bad {
      color: var(--muted);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ProductComments {
  private readonly modals = inject(ModalController);
  protected readonly icon = star;

  readonly product = input.required<ReviewedProduct>();
  protected readonly photos = computed(() => (this.product().shop_comment_files ?? []).filter(({ url }) => url));

  protected openReview(id: Id): void {
    void openShopCommentModal(this.modals, id, this.product().name);
  }

  protected openReviews(): void {
    void openProductShopCommentsModal(this.modals, this.product());
  }

  protected openRemarks(): void {
    void openProductCommentsModal(this.modals, this.product());
  }
}
