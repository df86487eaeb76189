import { ChangeDetectionStrategy, Component, computed, inject, input, output } from '@angular/core';
import { Router } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { closeOutline } from 'ionicons/icons';
import { firstValueFrom } from 'rxjs';

import { ShopEventService } from '@/core/events/shop-event-service';
import { Cart } from '@/core/records/cart';
import { Locale } from '@/core/records/common';
import { OrderService } from '@/core/transactions/order-service';
import { ConnectService } from '@/realtime/connect-service';
import { CartService } from '@/shared/cart/cart-service';
import { RowIcon } from '@/shared/lists/row-icon';
import { busy } from '@/shared/once/busy';
import { tick } from '@/shared/once/tick';
import { Datetime } from '@/shared/small/datetime';
import { TimeAgoPipe } from '@/shared/text/time-ago';

import { LiveOrder } from './live-order';
import { OrderHeading } from './order-heading';

/** What a customer had: to be reviewed for some days, and ordered again any time. */
@Component({
  selector: 'app-user-complete-order-item',
  imports: [OrderHeading, RowIcon, TimeAgoPipe, TranslatePipe],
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
        <app-row-icon [icon]="icon" />
      </button>
    </div>
    <app-order-heading [order]="order" [locale]="locale()" [opens]="false" />
    @if (hasReviews()) {
      <button class="button" type="button" [disabled]="!canReview() || offline()" (click)="AddOrderComment.emit(order)">
        {{ '리뷰남기기' | translate }}
        @if (points(); as points) {
          <small>{{ points }}P {{ '적립예정' | translate }}</small>
        }
      </button>
    }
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
  private readonly cartService = inject(CartService);
  private readonly connectService = inject(ConnectService);
  private readonly datetime = inject(Datetime);
  private readonly orderService = inject(OrderService);
  private readonly router = inject(Router);
  private readonly shopEventService = inject(ShopEventService);
  protected readonly icon = closeOutline;

  readonly order = input.required<LiveOrder>();
  readonly locale = input<Locale>();
  /** Whether there is a place to write one. */
  readonly hasReviews = input(true);
  readonly DeleteOrderUsersComplete = output<LiveOrder>();
  readonly AddOrderComment = output<LiveOrder>();

  private readonly now = tick();
  protected readonly ordering = busy({ overlay: true });
  protected readonly offline = computed(() => this.connectService.disconnectRealtime());
  protected readonly canReview = computed(() => {
    this.now();
    return this.datetime.isReview(this.order().timestamp) && !this.order().saved_point;
  });
  /** What a review earns. */
  protected readonly points = computed(() => {
    const { save_point, benefit_point } = this.order();
    if (!this.canReview() || Number(save_point ?? 1) < 1) return '';
    return (Math.floor(Number(save_point ?? 0)) + Math.floor(Number(benefit_point ?? 0))).toLocaleString();
  });

  /** The cart holds one shop's dishes, so whatever it held goes. */
  protected async reOrder(): Promise<void> {
    const { id, shop_id } = this.order();
    try {
      await this.ordering.run(async () => {
        const lines = await firstValueFrom(this.orderService.getOrderItems(id!));
        const items = lines.flatMap(({ product, ...line }) => (product ? [{ ...line, product }] : []));
        await this.cartService.deleteCart();
        await this.cartService.saveCart({ ...new Cart(), shop_id, items });
        await this.router.navigateByUrl('/cart');
      });
    } catch {
      // It has been told, and the cart is as it was.
    }
  }

  protected async gotoShop(): Promise<void> {
    const { shop, shop_id } = this.order();
    await this.router.navigate(['/shops', shop.id ?? shop_id]);
    this.shopEventService.publishShopSelected(shop);
  }
}
