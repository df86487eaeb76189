import { DecimalPipe } from '@angular/common';
import {
  ChangeDetectionStrategy,
  Component,
  OnInit,
  computed,
  inject,
  input,
  linkedSignal,
  signal,
} from '@angular/core';
import { Router } from '@angular/router';
import { IonSpinner } from '@ionic/angular/ion-spinner';
import { TranslatePipe } from '@ngx-translate/core';
import { chevronDown } from 'ionicons/icons';
import { firstValueFrom } from 'rxjs';

import { AlertService } from '@/core/feedback/alert-service';
import { ToastService } from '@/core/feedback/toast-service';
import { MycurrencyPipe } from '@/core/format/mycurrency';
import { ShopTimePipe } from '@/core/format/shop-time';
import { TelephonePipe } from '@/core/format/telephone';
import { quietly } from '@/core/http/api';
import { Icon } from '@/core/icon';
import { Locale } from '@/core/records/common';
import { OrderStatus, orderStatus } from '@/core/records/order-status';
import { OrderService } from '@/core/transactions/order-service';
import { OrderStorage } from '@/core/transactions/order-storage';
import { ConnectService } from '@/realtime/connect-service';
import { busy } from '@/shared/once/busy';
import { isOrderProgress } from '@/shared/once/is-order-progress';
import { tick } from '@/shared/once/tick';
import { CallLink } from '@/shared/outside/call-link';
import { ChatUtil } from '@/shared/rights/chat-util';
import { LalamoveStatusColorPipe, LalamoveStatusMessagePipe } from '@/shared/status/courier-status';
import { Datetime } from '@/shared/status/datetime';
import { OrderStatusLabelPipe } from '@/shared/status/labels';
import { OrderStatusColorPipe, OrderTypeColorPipe } from '@/shared/status/order-status';
import { DateToDayPipe } from '@/shared/text/date-to-day';
import { ReplaceHtmlTagsPipe } from '@/shared/text/plain-text';
import { SafePipe } from '@/shared/text/safe';

import { statusOf, stepTo } from '../bars/action';
import { currentUser } from '../bars/order-state';
import { cardStep } from '../next-steps';
import { OrderLinks } from '../order-links';
import { OrderMove } from '../order-move';
import { ChatLine } from './chat-line';
import { LiveOrder, written } from './live-order';
import { TimeLeft } from './time-left';

/** An order as its shop and its deliverer see it in a list, with the next step as one large button. */
@Component({
  selector: 'app-owner-order-item',
  imports: [
    CallLink,
    ChatLine,
    DateToDayPipe,
    ShopTimePipe,
    DecimalPipe,
    Icon,
    IonSpinner,
    LalamoveStatusColorPipe,
    LalamoveStatusMessagePipe,
    MycurrencyPipe,
    OrderStatusColorPipe,
    OrderStatusLabelPipe,
    OrderTypeColorPipe,
    ReplaceHtmlTagsPipe,
    SafePipe,
    TelephonePipe,
    TimeLeft,
    TranslatePipe,
  ],
  templateUrl: './owner-order-item.html',
  styleUrl: './owner-order-item.scss',
  host: { '[class.new]': 'isReceived()' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class OwnerOrderItem implements OnInit {
  private readonly alertService = inject(AlertService);
  private readonly chatUtil = inject(ChatUtil);
  private readonly connectService = inject(ConnectService);
  private readonly datetime = inject(Datetime);
  private readonly links = inject(OrderLinks);
  private readonly orderMove = inject(OrderMove);
  private readonly orderService = inject(OrderService);
  private readonly orderStorage = inject(OrderStorage);
  private readonly router = inject(Router);
  private readonly toastService = inject(ToastService);
  protected readonly icons = { chevronDown };
  protected readonly is = orderStatus;
  protected readonly points = '포인트를 사용한 주문 입니다. 고객님께서 결제하신 포인트 만큼 비즈머니로 적립이 됩니다.';

  readonly order = input.required<LiveOrder>();
  /** In the shop's own list a tap leads to the order's details, not to its room. */
  readonly isLinkDetail = input(false);
  readonly locale = input<Locale>();

  /** The order of the list, or one step ahead after a tap. */
  protected readonly shown = linkedSignal(() => this.order());
  protected readonly isReceived = computed(() => this.shown().status === orderStatus.received);
  protected readonly isFolded = signal(false);
  protected readonly loading = busy({ overlay: true });
  private readonly now = tick();

  protected readonly isNew = computed(() => {
    this.now();
    const { given_at, timestamp } = this.shown();
    return this.datetime.newLabel(given_at ?? timestamp);
  });
  private readonly inWindow = computed(() => isOrderProgress(this.shown(), this.now()));
  protected readonly next = computed(() => {
    const order = this.shown();
    const to = this.inWindow() ? cardStep(order) : undefined;
    return to ? { to, ...stepTo(order, to) } : undefined;
  });
  protected readonly canFinish = computed(() => !this.inWindow() && this.chatUtil.progressOrder(this.shown()));

  protected readonly courier = computed(() => {
    const courier = this.shown().progress_lalamove_api_order;
    return this.chatUtil.progressLalamove(courier) ? courier?.lalamove_status : undefined;
  });
  protected readonly shopName = computed(() => written(this.shown().shop_name_locale_messages, this.locale()));
  protected readonly lines = computed(() => written(this.shown().items_locale_messages, this.locale()));
  private readonly user = currentUser();
  protected readonly earnsPoints = computed(() => this.chatUtil.earnsPoints(this.shown(), this.user()));
  protected readonly total = computed(() => this.chatUtil.orderGrandTotal(this.shown()));

  async ngOnInit(): Promise<void> {
    this.isFolded.set((await this.orderStorage.getOrderFolded(this.order().id!)) ?? false);
  }

  protected clickFolded(): void {
    this.isFolded.update((isFolded) => !isFolded);
    void this.orderStorage.setOrderFolded(this.order().id!, this.isFolded());
  }

  protected gotoOrder(): void {
    if (this.isLinkDetail()) void this.router.navigate(['/shop-manage/orders', this.order().id]);
    else if (this.connectService.disconnectRealtime()) void this.toastService.networkToast();
    else this.links.room(this.order());
  }

  protected changeStatus(): void {
    const next = this.next();
    if (!next) return;
    void this.alertService.confirm(
      '주문 상태를 변경하시겠습니까?',
      () => void this.orderChangeStatus(next.to),
      statusOf(this.shown(), next.to).text,
    );
  }

  private async orderChangeStatus(to: OrderStatus): Promise<void> {
    // While the question stood there somebody else may have moved the order on, or the line may have gone.
    if (this.connectService.disconnectRealtime()) return void this.toastService.networkToast();
    if (this.next()?.to !== to) return void this.toastService.warningTopToast('변경할 수 없는 주문상태입니다');
    const order = this.shown();
    const move = () => this.orderMove.move(order, to, 'top');
    // The user has seen the error.
    let changes = await this.loading.run(move, '주문 상태를 변경중입니다').catch(() => undefined);
    // Live lists show by themselves who was faster.
    if (!changes && this.isLinkDetail()) {
      changes = await firstValueFrom(this.orderService.getById(order.id!, quietly())).catch(() => undefined);
    }
    // Not if the live list has brought a newer order meanwhile.
    if (changes) this.shown.update((now) => (now.status === order.status ? { ...now, ...changes } : now));
  }

  protected async orderFinish(): Promise<void> {
    const order = this.shown();
    try {
      await this.loading.run(() => firstValueFrom(this.orderService.orderFinish(order, order)));
      this.shown.update((now) => ({ ...now, status: orderStatus.completed }));
    } catch {
      // The user has seen the error; the order stays as it was.
    }
  }

  protected optionNames = (options: readonly { name?: string }[]) => options.map(({ name }) => name).join(' / ');
}
