import { DecimalPipe } from '@angular/common';
import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { TranslatePipe } from '@ngx-translate/core';
import { from } from 'rxjs';

import { MycurrencyPipe } from '@/core/format/mycurrency';
import { TelephonePipe } from '@/core/format/telephone';
import { Order } from '@/core/records/order';
import { UserService } from '@/core/user/user-service';
import { ChatUtil } from '@/shared/rights/chat-util';
import { OrderTypeColorPipe } from '@/shared/status/order-status';
import { SafePipe } from '@/shared/text/safe';

import { currentUser } from '../bars/order-state';

/** An order in short, for the menu beside its room. */
@Component({
  selector: 'app-order-summary',
  imports: [DecimalPipe, MycurrencyPipe, OrderTypeColorPipe, SafePipe, TelephonePipe, TranslatePipe],
  template: `
    @let order = this.order();
    <p class="head">
      <strong>{{ order.display_id }}</strong>
      <span class="tag" [class]="order.type | orderTypeColor">{{ order.order_label ?? '' | translate }}</span>
      @if (order.is_pickup) {
        <span class="tag dark">{{ '픽업' | translate }}</span>
      }
    </p>
    @if (order.comment) {
      <p class="comment">{{ order.comment }}</p>
    }
    @let ship = order.ship;
    <address>
      <strong>{{ ship?.buyer_name }}</strong>
      <span>{{ ship?.address }}</span>
      @if (ship?.address_detail) {
        <span>{{ ship?.address_detail }}</span>
      }
      <span>{{ ship?.telephone | telephone: ship?.calling_code }}</span>
    </address>
    @if (written(); as text) {
      <div class="written" [innerHTML]="text | safe: 'html'"></div>
    } @else {
      <ul>
        @for (item of order.items; track $index) {
          <li>
            {{ item.product?.name }} x {{ item.qty | number }}
            @if (item.options?.length) {
              <small>{{ optionNames(item.options!) }}</small>
            }
          </li>
        }
        @if (order.review_service_product_name; as name) {
          <li class="line">
            <span>{{ name }}</span><small>{{ '리뷰약속서비스' | translate }}</small>
          </li>
        }
        @if (order.service_product_name; as name) {
          <li class="line">
            <span>{{ name }}</span><small>{{ '서비스 메뉴' | translate }}</small>
          </li>
        }
      </ul>
    }
    <p class="line">
      <strong class="total">{{ total() | mycurrency: order.currency }}</strong>
      <small>{{ '총결제금액' | translate }}</small>
    </p>
    @if (earnsPoints()) {
      <p class="points">{{ order.payment_point | mycurrency: order.currency }} {{ points | translate }}</p>
    }
  `,
  styles: `
    :host {
      display: grid;
      gap: var(--space-3);
    }

    p,
    ul {
      margin: 0;
      padding: 0;
      list-style: none;
    }

    .head {
      display: flex;
      flex-wrap: wrap;
      align-items: center;
      gap: var(--space-2);
    }

    .comment {
      color: var(--ion-color-danger);
      font-weight: var(--weight-bold);
      text-align: center;
      overflow-wrap: anywhere;
      white-space: pre-line;
    }

    address {
      display: grid;
      gap: var(--space-1);
      font-style: normal;
      overflow-wrap: anywhere;
    }

    .written {
      white-space: pre-line;
      contain: content;
    }

    .line {
      display: flex;
      align-items: baseline;
      justify-content: space-between;
      gap: 0 var(--space-3);
    }

    // What stands beside a long name goes below it.
    li {
      flex-wrap: wrap;
      overflow-wrap: anywhere;
    }

    small {
      color: var(--muted);
    }

    li > small {
      display: block;
    }

    .total {
      font-size: var(--text-l);
    }

    .points {
      color: var(--ion-color-danger);
      font-size: var(--text-s);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class OrderSummary {
  private readonly chatUtil = inject(ChatUtil);
  protected readonly points = '포인트를 사용한 주문 입니다. 고객님께서 결제하신 포인트 만큼 비즈머니로 적립이 됩니다.';

  readonly order = input.required<Order>();

  private readonly user = currentUser();
  protected readonly earnsPoints = computed(() => this.chatUtil.earnsPoints(this.order(), this.user()));
  private readonly locale = toSignal(from(inject(UserService).getLocale()));
  /** The lines as the backend wrote them in the reader's language. */
  protected readonly written = computed(() => {
    const locale = this.locale();
    return locale && this.order().items_locale_messages?.[locale];
  });
  protected readonly total = computed(() => this.chatUtil.orderGrandTotal(this.order()));

  protected optionNames = (options: readonly { name?: string }[]) => options.map(({ name }) => name).join(' / ');
}
