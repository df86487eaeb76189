import { ChangeDetectionStrategy, Component, computed, inject, input, linkedSignal, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { locationOutline } from 'ionicons/icons';
import { firstValueFrom } from 'rxjs';

import { AlertService } from '@/core/feedback/alert-service';
import { ToastService } from '@/core/feedback/toast-service';
import { ShopTimePipe } from '@/core/format/shop-time';
import { Icon } from '@/core/icon';
import { Locale } from '@/core/records/common';
import { orderStatus } from '@/core/records/order-status';
import { OrderService } from '@/core/transactions/order-service';
import { ConnectService } from '@/realtime/connect-service';
import { busy } from '@/shared/once/busy';
import { isOrderProgress } from '@/shared/once/is-order-progress';
import { tick } from '@/shared/once/tick';
import { Datetime } from '@/shared/status/datetime';
import { OrderStatusLabelPipe } from '@/shared/status/labels';
import { DateToDayPipe } from '@/shared/text/date-to-day';

import { OrderLinks } from '../order-links';
import { ChatLine } from './chat-line';
import { LiveOrder } from './live-order';
import { OrderHeading } from './order-heading';
import { ProgressBar } from './progress-bar';
import { ShopButtons } from './shop-buttons';
import { TimeLeft } from './time-left';

/** A customer's order on its way: what happens now, and how long it still takes. */
@Component({
  selector: 'app-user-process-order-item',
  imports: [
    ChatLine,
    DateToDayPipe,
    ShopTimePipe,
    Icon,
    OrderHeading,
    OrderStatusLabelPipe,
    ProgressBar,
    ShopButtons,
    TimeLeft,
    TranslatePipe,
  ],
  templateUrl: './user-process-order-item.html',
  styleUrl: './customer-card.scss',
  host: { '[class]': 'shown().type' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class UserProcessOrderItem {
  private readonly alertService = inject(AlertService);
  private readonly connectService = inject(ConnectService);
  private readonly datetime = inject(Datetime);
  private readonly orderService = inject(OrderService);
  private readonly toastService = inject(ToastService);
  protected readonly links = inject(OrderLinks);
  protected readonly icon = locationOutline;
  protected readonly is = orderStatus;

  readonly order = input.required<LiveOrder>();
  readonly locale = input<Locale>();
  readonly opened = output();

  protected readonly shown = linkedSignal(() => this.order());
  protected readonly loading = busy({ overlay: true });
  private readonly now = tick();
  protected readonly newLabel = computed(() => {
    this.now();
    return this.datetime.newLabel(this.shown().timestamp);
  });
  protected readonly canFinish = computed(() => {
    const order = this.shown();
    return (
      order.status !== orderStatus.received &&
      order.status !== orderStatus.completed &&
      !isOrderProgress(order, this.now())
    );
  });

  protected orderFinishConfirm(): void {
    if (this.connectService.disconnectRealtime()) void this.toastService.networkToast();
    else void this.alertService.confirm('주문을 마감 하시겠습니까?', () => void this.orderFinish());
  }

  private async orderFinish(): Promise<void> {
    const order = this.shown();
    try {
      await this.loading.run(() => firstValueFrom(this.orderService.orderFinish(order, order)));
      this.shown.update((now) => ({ ...now, status: orderStatus.completed }));
    } catch {
      // The user has seen the error; the order stays as it was.
    }
  }
}
