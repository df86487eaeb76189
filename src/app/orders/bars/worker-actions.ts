import { ChangeDetectionStrategy, Component, computed, inject, input, output } from '@angular/core';

import { Order } from '@/core/records/order';
import { OrderStatus, orderStatus } from '@/core/records/order-status';

import { workerSteps } from '../next-steps';
import { OrderLinks } from '../order-links';
import { Action, minutesOf, stepTo, usual } from './action';
import { ActionStrip } from './action-strip';
import { acceptance } from './job-bars';
import { orderState } from './order-state';

/** What the deliverer of an order can do with it, in its room. */
@Component({
  selector: 'app-worker-order-actions',
  imports: [ActionStrip],
  template: `<app-action-strip [actions]="actions()" [more]="more()" />`,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class WorkerOrderActions {
  private readonly links = inject(OrderLinks);

  readonly order = input.required<Order>();
  readonly loading = input(false);

  readonly ChangeOrderStatus = output<OrderStatus>();
  readonly ChangeCookingStatus = output<OrderStatus>();
  readonly SendMyLocation = output();
  readonly AcceptWorkerDeliveryOrder = output();
  readonly CancelWorkerDeliveryOrder = output();
  readonly PresentChangePreDelaySecModal = output();
  readonly UpdateArrivedCount = output();

  private readonly is = orderState(this.order, this.loading);
  private readonly acceptance = acceptance(
    () => this.AcceptWorkerDeliveryOrder.emit(),
    () => this.CancelWorkerDeliveryOrder.emit(),
  );

  protected readonly actions = computed<Action[]>(() => {
    if (!this.is.inWindow() || !this.is.inProgress()) return [];
    const order = this.order();
    const disabled = this.is.connecting();
    return [
      ...workerSteps(order).map((to, i): Action => ({
        ...stepTo(order, to),
        look: i ? 'done' : 'main',
        disabled,
        act: () => (to === orderStatus.preparing ? this.ChangeCookingStatus : this.ChangeOrderStatus).emit(to),
      })),
      { ...usual.sendLocation, act: () => this.SendMyLocation.emit() },
      ...(order.delivery_order_id
        ? this.acceptance(disabled).map(({ look, ...rest }) => ({
            ...rest,
            look: look === 'main' ? undefined : look,
          }))
        : []),
    ];
  });

  protected readonly more = computed<Action[][]>(() => {
    const order = this.order();
    const closed = !this.is.open();
    const { arrived_count: count, status } = order;
    return [
      [
        {
          ...usual.delay,
          minutes: minutesOf(order.pre_delay_sec),
          disabled: closed || status !== orderStatus.delivering,
          act: () => this.PresentChangePreDelaySecModal.emit(),
        },
        {
          ...usual.arrived,
          count,
          disabled: closed || status !== orderStatus.arrived || !count,
          act: () => this.UpdateArrivedCount.emit(),
        },
      ],
      [
        { ...usual.map, disabled: closed, act: () => this.links.map(order.id) },
        { ...usual.details, disabled: closed, act: () => this.links.details(order) },
      ],
    ];
  });
}

/** What everybody can do in the room between a shop and its own deliverer. */
@Component({
  selector: 'app-worker-delivery-actions',
  imports: [ActionStrip],
  template: `<app-action-strip [actions]="actions()" />`,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class WorkerDeliveryActions {
  private readonly links = inject(OrderLinks);

  readonly order = input.required<Order>();
  readonly loading = input(false);

  readonly SendMyLocation = output();

  protected readonly actions = computed<Action[]>(() => [
    { ...usual.details, act: () => this.links.details(this.order()) },
    { ...usual.map, act: () => this.links.map(this.order().id) },
    { ...usual.sendLocation, act: () => this.SendMyLocation.emit() },
  ]);
}
