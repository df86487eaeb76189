import { ChangeDetectionStrategy, Component, computed, inject, input, output } from '@angular/core';
import { calendarOutline, carOutline, cashOutline, personOutline, timeOutline } from 'ionicons/icons';

import { Order } from '@/core/records/order';
import { OrderStatus, orderStatus } from '@/core/records/order-status';
import { ChatUtil } from '@/shared/rights/chat-util';

import { asksMinutes, roomSteps } from '../next-steps';
import { OrderLinks } from '../order-links';
import { Action, minutesOf, stepTo, usual } from './action';
import { ActionStrip } from './action-strip';
import { currentUser, orderState } from './order-state';

type Partner = 'lalamove' | 'grab' | 'app';

const changes: { partner: Partner; text: string }[] = [
  { partner: 'lalamove', text: '라라무브 배달로 변경' },
  { partner: 'grab', text: '그랩 배달로 변경' },
  { partner: 'app', text: '자체 배달로 변경' },
];

/** What the shop can do with an order, in the order's room. The room does it. */
@Component({
  selector: 'app-owner-order-actions',
  imports: [ActionStrip],
  template: `
    @if (actions(); as actions) {
      <app-action-strip [actions]="actions" [more]="more()" />
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class OwnerOrderActions {
  private readonly chatUtil = inject(ChatUtil);
  private readonly links = inject(OrderLinks);

  readonly order = input.required<Order>();
  readonly loading = input(false);

  readonly ChangeOrderStatus = output<OrderStatus>();
  /** A step that first asks for the minutes. */
  readonly ChangeCookingStatus = output<OrderStatus>();
  readonly OrderFinish = output();
  readonly OrderCancelConfirm = output();
  readonly PresentShopWorkerListModal = output();
  readonly OpenShopToCustomerExpressGrab = output();
  readonly ConfirmChangeShipLalamove = output<'lalamove'>();
  readonly ConfirmChangeShipGrab = output<'grab'>();
  readonly ConfirmChangeShipApp = output<'app'>();
  readonly OpenChangeShipPrice = output();
  readonly PresentChangeCookingMinuteModal = output();
  readonly PresentChangePreDelaySecModal = output();
  readonly ChangeReservationDate = output();
  readonly UpdateArrivedCount = output();
  readonly SendMyLocation = output();
  readonly GotoShopCustomer = output();

  private readonly user = currentUser();
  private readonly is = orderState(this.order, this.loading);
  private readonly type = computed(() => this.order().type || 'delivery');
  private readonly canUpdate = computed(() => this.chatUtil.canUpdateOrder(this.order(), this.user()));
  private readonly canCancel = computed(() => this.chatUtil.canCancelOrder(this.order(), this.user()));

  protected readonly actions = computed<Action[] | undefined>(() => {
    if (!(this.type() in this.sheets)) return undefined;
    const finish = { ...usual.finish, disabled: !this.canUpdate(), act: () => this.OrderFinish.emit() };
    const cancel = { ...usual.cancel, disabled: !this.is.open(), act: () => this.OrderCancelConfirm.emit() };
    return [
      ...(this.is.inWindow() ? this.steps() : this.is.inProgress() ? [finish] : []),
      ...(this.canCancel() ? [cancel] : []),
      ...(this.is.inWindow() && this.type() === 'delivery' ? this.partner() : []),
    ];
  });

  protected readonly more = computed(() => this.sheets[this.type()]());

  private steps(): Action[] {
    const order = this.order();
    const disabled = this.is.connecting() || (this.type() !== 'delivery' && !this.canUpdate());
    return roomSteps(order).map((to, i) => ({
      ...stepTo(order, to),
      look: i ? 'done' : 'main',
      disabled,
      act: () => (asksMinutes(order, to) ? this.ChangeCookingStatus : this.ChangeOrderStatus).emit(to),
    }));
  }

  private has(partner: Partner): boolean {
    const { available_ship_partners: partners } = this.order();
    return partners == null || partners.split(',').includes(partner);
  }

  /** Buttons for the partner who delivers. */
  private partner(): Action[] {
    const order = this.order();
    const partner = this.chatUtil.shipPartner(order) as Partner;
    if (!partner || !this.has(partner)) return [];
    const disabled = this.is.connecting() || !this.is.inProgress();
    switch (partner) {
      case 'lalamove': {
        const isOver = this.is.connecting() || this.chatUtil.disabledLalamove(order);
        const act = () => this.links.courier(order);
        return [{ text: '라라무브', icon: carOutline, disabled: isOver, act }];
      }
      case 'grab': {
        const act = () => this.OpenShopToCustomerExpressGrab.emit();
        return [{ text: '그랩열기', icon: carOutline, disabled, act }];
      }
      case 'app':
        return [
          {
            text: '자체배달',
            icon: carOutline,
            disabled,
            act: () => this.PresentShopWorkerListModal.emit(),
          },
        ];
      // Unknown partners have no buttons.
      default:
        return [];
    }
  }

  private readonly sheets: Record<string, () => Action[][]> = {
    delivery: () => {
      const { status, cooking_minute, pre_delay_sec } = this.order();
      const current = this.chatUtil.shipPartner(this.order());
      const closed = !this.is.open();
      const change = {
        lalamove: () => this.ConfirmChangeShipLalamove.emit('lalamove'),
        grab: () => this.ConfirmChangeShipGrab.emit('grab'),
        app: () => this.ConfirmChangeShipApp.emit('app'),
      };
      return [
        [
          { ...usual.sendLocation, disabled: closed, act: () => this.SendMyLocation.emit() },
          this.reservation(closed),
          { text: '배달비 변경', icon: cashOutline, disabled: closed, act: () => this.OpenChangeShipPrice.emit() },
          { ...this.minutes(closed), minutes: cooking_minute ? Math.floor(cooking_minute) : undefined },
          {
            ...usual.delay,
            minutes: minutesOf(pre_delay_sec),
            disabled: closed || status !== orderStatus.delivering,
            act: () => this.PresentChangePreDelaySecModal.emit(),
          },
        ],
        [
          ...changes
            .filter(({ partner }) => partner !== current && this.has(partner))
            .map(({ partner, text }) => ({
              text,
              icon: carOutline,
              disabled: closed || status === orderStatus.arrived,
              act: change[partner],
            })),
          this.arrival(closed),
        ],
        [this.map(closed), this.details(closed), this.customer(closed)],
      ];
    },
    packing: () => {
      const closed = !this.is.open();
      const locked = closed || !this.canUpdate();
      return [
        [this.minutes(locked), this.reservation(locked)],
        [this.details(closed), this.customer(closed || !this.canCancel())],
      ];
    },
    reservation: () => {
      const closed = !this.is.open();
      const locked = closed || !this.canUpdate();
      const unread = closed || !this.chatUtil.canReadOrder(this.order(), this.user());
      return [
        [this.reservation(locked), this.arrival(locked)],
        [this.map(unread), this.details(unread), this.customer(closed || !this.canCancel())],
      ];
    },
  };

  private reservation = (disabled: boolean): Action => ({
    text: '예약변경',
    icon: calendarOutline,
    disabled,
    act: () => this.ChangeReservationDate.emit(),
  });

  private minutes = (disabled: boolean): Action => ({
    text: '조리(준비)시간 변경',
    icon: timeOutline,
    disabled: disabled || this.order().status !== orderStatus.preparing,
    act: () => this.PresentChangeCookingMinuteModal.emit(),
  });

  private arrival(disabled: boolean): Action {
    const { arrived_count: count, status } = this.order();
    const act = () => this.UpdateArrivedCount.emit();
    return { ...usual.arrived, count, disabled: disabled || status !== orderStatus.arrived || !count, act };
  }

  private map = (disabled: boolean): Action => ({
    ...usual.map,
    disabled,
    act: () => this.links.map(this.order().id),
  });

  private details = (disabled: boolean): Action => ({
    ...usual.details,
    disabled,
    act: () => this.links.details(this.order()),
  });

  private customer = (disabled: boolean): Action => ({
    text: '고객정보',
    icon: personOutline,
    disabled,
    act: () => this.GotoShopCustomer.emit(),
  });
}
