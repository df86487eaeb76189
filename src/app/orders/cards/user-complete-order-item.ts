import { DecimalPipe } from '@angular/common';
import { ChangeDetectionStrategy, Component, computed, inject, input, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { closeOutline } from 'ionicons/icons';

import { Icon } from '@/core/icon';
import { Locale } from '@/core/records/common';
import { ConnectService } from '@/realtime/connect-service';
import { busy } from '@/shared/once/busy';
import { tick } from '@/shared/once/tick';
import { Datetime } from '@/shared/status/datetime';
import { TimeAgoPipe } from '@/shared/text/time-ago';

import { OrderAgain } from '../order-again';
import { LiveOrder } from './live-order';
import { OrderHeading } from './order-heading';

/** What a customer had: to be reviewed for some days, and ordered again any time. */
@Component({
  selector: 'app-user-complete-order-item',
  imports: [DecimalPipe, Icon, OrderHeading, TimeAgoPipe, TranslatePipe],
  template: `
    @let order = this.order();
    <div class="head">
      <small class="muted">{{ order.timestamp | timeAgo }}</small>
      <button
        class="round-button"
        type="button"
        [attr.aria-label]="'삭제' | translate"
        (click)="DeleteOrderUsersComplete.emit(order)"
      >
        <app-icon [icon]="icon" />
      </button>
    </div>
    <app-order-heading [order]="order" [locale]="locale()" [opens]="false" />
    <button class="button" type="button" [disabled]="!canReview() || offline()" (click)="AddOrderComment.emit(order)">
      {{ '리뷰남기기' | translate }}
      @let points = this.points();
      @if (points !== undefined) {
        <small>{{ points | number }}P {{ '적립예정' | translate }}</small>
      }
    </button>
    <div class="buttons">
      <button class="button" type="button" [disabled]="offline() || ordering()" (click)="reOrder()">
        {{ '다시주문하기' | translate }}
      </button>
      <button class="button" type="button" [disabled]="offline()" (click)="gotoShop()">
        {{ '가게상세' | translate }}
      </button>
    </div>
  `,
  styleUrl: './customer-card.scss',
  styles: `
    .head {
      display: flex;
      align-items: center;
      justify-content: space-between;
      margin: calc(-1 * var(--space-3)) calc(-1 * var(--space-3)) calc(-1 * var(--space-3)) 0;
    }

    .button > small {
      color: var(--brand);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class UserCompleteOrderItem {
  private readonly connectService = inject(ConnectService);
  private readonly datetime = inject(Datetime);
  private readonly orderAgain = inject(OrderAgain);
  protected readonly icon = closeOutline;

  readonly order = input.required<LiveOrder>();
  readonly locale = input<Locale>();
  readonly DeleteOrderUsersComplete = output<LiveOrder>();
  readonly AddOrderComment = output<LiveOrder>();

  private readonly now = tick();
  protected readonly ordering = busy({ overlay: true });
  protected readonly offline = computed(() => this.connectService.disconnectRealtime());
  protected readonly canReview = computed(() => {
    this.now();
    return this.datetime.isReview(this.order().timestamp) && !this.order().saved_point;
  });
  /** The points for a review; undefined when there are none to earn. */
  protected readonly points = computed(() => {
    const { save_point, benefit_point } = this.order();
    if (!this.canReview() || Number(save_point ?? 1) < 1) return undefined;
    return Math.floor(Number(save_point ?? 0)) + Math.floor(Number(benefit_point ?? 0));
  });

  protected reOrder(): void {
    // The user has seen the error, and the cart is as it was.
    this.ordering.run(() => this.orderAgain.reOrder(this.order())).catch(() => undefined);
  }

  protected gotoShop = () => this.orderAgain.gotoShop(this.order());
}
