import { ChangeDetectionStrategy, Component, computed, input } from '@angular/core';
import { RouterLink } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';

import { DateToDayPipe } from '@/shared/text/date-to-day';

import { ShopComment } from './records';
import { Sight, maskedName } from './sight';

/** Stands for a review that nobody, or only the shop's owner, may read. */
@Component({
  selector: 'app-review-blind-item',
  imports: [DateToDayPipe, RouterLink, TranslatePipe],
  template: `
    <header>
      @if (shopComment().parent_id) {
        <strong>{{ author() }}</strong>
      } @else {
        <a [routerLink]="['/users', shopComment().user_id, 'reviews']">{{ author() }}</a>
      }
      <small class="muted">{{ shopComment().created_at | dateToDay }}</small>
    </header>
    @if (sight() === 'withheld') {
      <p class="muted">{{ '사장님에게만 보이는 리뷰입니다' | translate }}</p>
    } @else {
      <p>{{ '블라인드된 리뷰입니다' | translate }}</p>
      <small class="muted">
        {{
          '솔직하게 작성하신 리뷰는 주문을 고민하는 분들께 큰 도움이 됩니다. 하지만 허위 리뷰나 명예회손, 욕설, 타인비방글 등 선량한 업주나 제3자의 권리를 침해하는 게시물은 서비스이용약관에 따라 제제를 받을 수 있습니다.'
            | translate
        }}
      </small>
    }
  `,
  styles: `
    :host {
      display: grid;
      gap: var(--space-1);
    }

    header {
      display: flex;
      justify-content: space-between;
    }

    a {
      color: inherit;
      font-weight: var(--weight-bold);
      text-decoration: none;
    }

    p {
      margin: 0;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ReviewBlindItem {
  readonly shopComment = input.required<ShopComment>();
  readonly sight = input<Sight>('blind');
  protected readonly author = computed(() => maskedName(this.shopComment()));
}
