import { ChangeDetectionStrategy, Component, computed, inject, input, output } from '@angular/core';

import { DeliveryOrder, Order } from '@/core/records/order';
import { ChatUtil } from '@/shared/rights/chat-util';

import { OrderLinks } from '../order-links';
import { Action, usual } from './action';
import { ActionStrip } from './action-strip';
import { currentUser, orderState } from './order-state';

/** What a customer can do with their order, in its room. */
@Component({
  selector: 'app-user-order-actions',
  imports: [ActionStrip],
  template: `<app-action-strip [actions]="actions()" [more]="more()" />`,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class UserOrderActions {
  private readonly chatUtil = inject(ChatUtil);
  private readonly links = inject(OrderLinks);

  readonly order = input.required<Order>();
  readonly deliveryOrder = input<DeliveryOrder | null>();
  readonly loading = input(false);

  readonly OrderFinish = output();
  readonly OrderCancelConfirm = output();
  readonly OpenGrabCustomerToShop = output();
  readonly SendMyLocation = output();

  private readonly user = currentUser();
  private readonly is = orderState(this.order, this.loading);

  protected readonly actions = computed<Action[]>(() => {
    const order = this.order();
    const canRead = this.chatUtil.canOrderRead(order, this.user());
    const disabled = !canRead || this.is.connecting();
    const cannotCancel = !this.chatUtil.canOrderCancel(order, this.user()) || this.is.connecting();
    const orderId = this.chatUtil.orderId(order, this.deliveryOrder());
    return [
      ...(this.is.inProgress() && !this.is.inWindow()
        ? [{ ...usual.finish, disabled, act: () => this.OrderFinish.emit() }]
        : []),
      ...(canRead ? [{ ...usual.cancel, disabled: cannotCancel, act: () => this.OrderCancelConfirm.emit() }] : []),
      { ...usual.details, disabled, act: () => this.links.details(order) },
      { ...usual.sendLocation, disabled: !this.is.inWindow(), act: () => this.SendMyLocation.emit() },
      { ...usual.map, disabled, act: () => this.links.map(orderId) },
    ];
  });

  protected readonly more = computed<Action[][]>(() => [
    [{ ...usual.ride, disabled: this.is.connecting(), act: () => this.OpenGrabCustomerToShop.emit() }],
  ]);
}
