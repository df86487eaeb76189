import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { calendarOutline, chevronForward } from 'ionicons/icons';

import { shopTime } from '@/core/format/shop-time';
import { Icon } from '@/core/icon';
import { DateToDayPipe } from '@/shared/text/date-to-day';

import { Checkout } from './checkout';
import { RequestedTime } from './requested-time';

/** What the shop should know, and when the customer wants the order. */
@Component({
  selector: 'app-checkout-wishes',
  imports: [Icon, TranslatePipe],
  providers: [RequestedTime],
  template: `
    <div class="head">
      <h2 class="section-title">{{ '추가요청정보' | translate }}</h2>
    </div>
    <section class="card">
      <div class="inside field">
        <input
          #comment
          type="search"
          enterkeyhint="done"
          maxlength="50"
          [value]="checkout.order().comment"
          (input)="checkout.choose({ comment: comment.value })"
          [placeholder]="'요청 사항 (선택)' | translate"
          [attr.aria-label]="'요청 사항 (선택)' | translate"
        />
        <label>
          <input
            type="checkbox"
            [checked]="checkout.choice().isCommentSaved"
            (change)="checkout.choose({ isCommentSaved: $any($event.target).checked })"
          />
          <small>{{ '요청사항저장' | translate }}</small>
        </label>
      </div>
      <ul class="rows">
        <li>
          <button class="row" type="button" (click)="time.onReservationDate()">
            <app-icon [icon]="icons.calendarOutline" />
            <span>
              {{ '예약요청일' | translate }}
              @if (checkout.shopInfo()?.disabled_reservation_date) {
                <small class="muted">{{ '해당 업소는 즉시 배달만 가능합니다' | translate }}</small>
              } @else if (when() && time.isElsewhere()) {
                <small class="muted">{{ '가게 현지 시간입니다' | translate }}</small>
              }
            </span>
            <strong class="end">{{ when() || ('지금' | translate) }}</strong>
            <app-icon [icon]="icons.chevronForward" />
          </button>
        </li>
        @if (checkout.shopInfo()?.support_lang; as languages) {
          <li class="row">
            {{ '주문지원언어' | translate }}
            <small class="end">{{ languages }}</small>
          </li>
        }
      </ul>
    </section>
  `,
  styleUrl: './checkout-part.scss',
  styles: `
    .rows {
      border-top: 1px solid var(--line);
    }

    small {
      display: block;
    }

    strong.end {
      color: var(--ink);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CheckoutWishes {
  private readonly dateToDay = inject(DateToDayPipe);
  private readonly language = inject(TranslateService).getCurrentLang() ?? undefined;
  protected readonly checkout = inject(Checkout);
  protected readonly time = inject(RequestedTime);
  protected readonly icons = { calendarOutline, chevronForward };
  protected readonly when = computed(() => {
    const date = shopTime(this.checkout.order().reservation_date, this.checkout.shopInfo()?.timezone);
    return date && this.dateToDay.transform(date, '', 'LLL', this.language);
  });
}
