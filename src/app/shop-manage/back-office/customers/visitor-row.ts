import { ChangeDetectionStrategy, Component, computed, input } from '@angular/core';
import { RouterLink } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';

import { Id } from '@/core/records/common';

/** Somebody who did something in a shop, with an account or without one. */
export interface Visitor {
  id?: Id;
  shop_id?: Id;
  user_id?: Id | null;
  user_name?: string;
  /** Tells people without an account apart. */
  device_token?: string;
  /** Whether they accept vouchers. */
  user_is_coupon?: boolean;
}

/**
 * A row with somebody who did something in a shop. The shop can answer with a voucher, unless `isSendable` is false.
 *
 *   <app-visitor-row [visitor]="like" [isManager]="isManager()">{{ like.shop_name }}</app-visitor-row>
 */
@Component({
  selector: 'app-visitor-row',
  imports: [RouterLink, TranslatePipe],
  template: `
    @let person = visitor();
    <span class="who">
      <strong>
        @if (person.user_name) {
          {{ name() }}
        } @else {
          {{ '비회원' | translate }} {{ person.device_token?.slice(0, 5) }}
        }
      </strong>
      <ng-content />
    </span>
    @if (person.user_id && isSendable()) {
      @if (person.user_is_coupon) {
        <a
          class="button text"
          [routerLink]="['/shop-manage/send-coupon/shops', person.shop_id, 'users', person.user_id]"
        >
          {{ '바우처 발송' | translate }}
        </a>
      } @else {
        <button class="button text" type="button" disabled>{{ '받기안함' | translate }}</button>
      }
    }
  `,
  styles: `
    .who {
      display: grid;
      flex: 1;
      min-width: 0;
      overflow-wrap: anywhere;
    }

    .button {
      flex: none;
      max-width: 45%;
      padding-inline: var(--space-2);
      margin-inline-end: calc(-1 * var(--space-2));

      &:is(a) {
        color: var(--good);
      }

      // A disabled one must stay readable.
      &:disabled {
        color: var(--muted);
        opacity: 1;
      }
    }
  `,
  host: { class: 'row' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class VisitorRow {
  readonly visitor = input.required<Visitor>();
  readonly isSendable = input(true);

  /** Shops needn't know who looks around; the operator's people do. */
  readonly isManager = input.required<boolean>();

  protected readonly name = computed(() => {
    const { user_name = '' } = this.visitor();
    return this.isManager() ? user_name : `${[...user_name].slice(0, 2).join('')}***`;
  });
}
