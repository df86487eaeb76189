import { DecimalPipe } from '@angular/common';
import { ChangeDetectionStrategy, Component, computed, inject, input, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';

import { AlertService } from '@/core/feedback/alert-service';
import { readDate } from '@/core/format/date';
import { MycurrencyPipe } from '@/core/format/mycurrency';
import { Order, OrderItem } from '@/core/records/order';
import { orderStatus } from '@/core/records/order-status';
import { Shop } from '@/core/records/shop';
import { UserService } from '@/core/user/user-service';
import { busy } from '@/shared/once/busy';
import { tick } from '@/shared/once/tick';
import { Datetime } from '@/shared/status/datetime';

import { amountNow } from '../amounts';
import { OrderAgain } from '../order-again';

/** An order of the past, with what it cost and earned. */
@Component({
  selector: 'app-user-order-item',
  imports: [DecimalPipe, MycurrencyPipe, TranslatePipe],
  templateUrl: './user-order-item.html',
  styleUrls: ['../cards/customer-card.scss', './user-order-item.scss'],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class UserOrderItem {
  private readonly alertService = inject(AlertService);
  private readonly datetime = inject(Datetime);
  private readonly orderAgain = inject(OrderAgain);
  private readonly userService = inject(UserService);

  readonly order = input.required<Order>();
  readonly DeletedUserOrder = output<Order>();
  readonly AddOrderComment = output<Order>();

  /** One that is gone has neither a name nor an id. */
  protected readonly shop = computed((): Partial<Shop> => this.order().shop ?? {});
  private readonly now = tick();
  protected readonly working = busy({ overlay: true });
  /** The history needn't say how an order ended: nearly all were completed. */
  protected readonly isDone = computed(() => (this.order().status ?? orderStatus.completed) === orderStatus.completed);
  protected readonly canReview = computed(() => {
    this.now();
    const { saved_point, timestamp, created_at } = this.order();
    // `created_at` has no time zone, so it counts only without a `timestamp`.
    return this.isDone() && !saved_point && this.datetime.isReview(timestamp || readDate(created_at)?.getTime());
  });
  protected readonly reviewText = computed(() =>
    this.order().saved_point ? '리뷰작성완료' : this.canReview() ? '리뷰쓰기' : '작성기한종료',
  );

  protected readonly amountNow = amountNow;
  protected optionNames = ({ options = [] }: OrderItem) => options.map(({ name }) => name).join(' / ');

  protected reOrder(): void {
    // The user has seen the error, and the cart is as it was.
    this.working.run(() => this.orderAgain.reOrder(this.order())).catch(() => undefined);
  }

  protected gotoShop = () => this.orderAgain.gotoShop(this.order());

  protected deleteOrder(): void {
    const order = this.order();
    void this.alertService.confirm('삭제하시겠습니까?|내역', () => {
      this.working
        .run(() => this.userService.deleteUserOrder(order.user_id!, order.id!))
        .then(() => this.DeletedUserOrder.emit(order))
        // The user has seen the error; the order stays.
        .catch(() => undefined);
    });
  }
}
