import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { pin } from 'ionicons/icons';

import { Icon } from '@/core/icon';
import { sameId } from '@/core/records/same-id';
import { ImageItem } from '@/shared/photos/image-item';
import { StarRating } from '@/shared/popovers/star-rating';
import { DateToDayPipe } from '@/shared/text/date-to-day';

import { Reader } from './reader';
import { ShopComment } from './records';
import { ReviewPin } from './review-pin';
import { ReviewText } from './review-text';
import { maskedName, sightOf } from './sight';

/** The review that the shop's owner put above the others. */
@Component({
  selector: 'app-review-pin-item',
  imports: [DateToDayPipe, Icon, ImageItem, ReviewText, StarRating, TranslatePipe],
  template: `
    @let review = shopComment();
    @if (isReadable()) {
      <header>
        <button
          class="round-button"
          type="button"
          [attr.aria-label]="'상단고정' | translate"
          [attr.aria-pressed]="true"
          [disabled]="!isOwner()"
          (click)="pins.toggle(review)"
        >
          <app-icon [icon]="icon" />
        </button>
        <div>
          <strong>{{ maskedName(review) }}</strong>
          <app-star-rating size="small" [readonly]="true" [rating]="review.rating ?? 0" />
        </div>
        <small class="muted">{{ review.created_at | dateToDay }}</small>
      </header>
      @if (review.files?.length) {
        <app-image-item [files]="review.files!" />
      }
      <app-review-text [shopComment]="review" />
      @if (review.descendants?.[0]; as answer) {
        <header class="answer">
          <strong>{{ '사장님' | translate }}</strong>
          <small class="muted">{{ answer.created_at | dateToDay }}</small>
        </header>
        <app-review-text [shopComment]="answer" />
      }
    }
  `,
  styles: `
    :host {
      display: grid;
      gap: var(--space-3);
      margin: var(--space-3) var(--edge);
      padding: var(--space-4);
      border-radius: var(--radius-card);
      background: var(--ground);
    }

    :host:empty {
      display: none;
    }

    header {
      display: flex;
      gap: var(--space-1);
    }

    header > div {
      display: grid;
    }

    small {
      margin-inline-start: auto;
    }

    .round-button {
      width: 28px;
      margin-inline-start: calc(-1 * var(--space-1));
      color: var(--brand);
      font-size: 20px;
    }

    .answer {
      padding-top: var(--space-3);
      border-top: 1px solid var(--line);
    }

    // The tiles here lead nowhere.
    app-image-item {
      pointer-events: none;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ReviewPinItem {
  private readonly reader = inject(Reader);
  protected readonly pins = inject(ReviewPin);
  protected readonly icon = pin;
  protected readonly maskedName = maskedName;

  readonly shopComment = input.required<ShopComment>();
  protected readonly isOwner = computed(() => sameId(this.reader.user()?.id, this.shopComment().shop_owner_id));
  protected readonly isReadable = computed(() => {
    const review = this.shopComment();
    return sightOf(review, this.reader.user(), review.shop_owner_id, review.shop_master_id) === 'full';
  });
}
