import { ChangeDetectionStrategy, Component, computed, inject, input, output } from '@angular/core';
import { carOutline, checkmarkDoneOutline, logOutOutline } from 'ionicons/icons';

import { AlertService } from '@/core/feedback/alert-service';
import { DeliveryOrder, DeliveryOrderStatus } from '@/core/records/order';
import { isJobOver } from '@/core/records/order-status';
import { ChatUtil } from '@/shared/rights/chat-util';

import { OrderLinks } from '../order-links';
import { Action, usual } from './action';
import { ActionStrip } from './action-strip';
import { connecting, currentUser } from './order-state';

/** What a shop can do with a job that it gave to an agency. */
@Component({
  selector: 'app-owner-delivery-order-actions',
  imports: [ActionStrip],
  template: `<app-action-strip [actions]="actions()" />`,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class OwnerDeliveryOrderActions {
  private readonly chatUtil = inject(ChatUtil);
  private readonly links = inject(OrderLinks);

  readonly deliveryOrder = input.required<DeliveryOrder>();
  readonly loading = input(false);

  readonly CancelDeliveryOrder = output();
  readonly SendMyLocation = output();

  private readonly user = currentUser();
  private readonly connecting = connecting(this.loading);

  protected readonly actions = computed<Action[]>(() => {
    const job = this.deliveryOrder();
    const disabled = !this.chatUtil.canDeliveryOrderRead(job, this.user()) || this.connecting();
    const cancel = { ...usual.cancelDelivery, disabled, act: () => this.CancelDeliveryOrder.emit() };
    return [
      ...(this.chatUtil.canDeliveryOrderCancel(job, this.user()) ? [cancel] : []),
      { ...usual.jobDetails, disabled, act: () => this.links.jobDetails(job) },
      { ...usual.map, text: '배달위치', disabled, act: () => this.links.map(job.order_id) },
      { ...usual.sendLocation, disabled, act: () => this.SendMyLocation.emit() },
    ];
  });
}

/** What an agency can do with a job. */
@Component({
  selector: 'app-agency-delivery-order-actions',
  imports: [ActionStrip],
  template: `<app-action-strip [actions]="actions()" [more]="more()" />`,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class AgencyDeliveryOrderActions {
  private readonly chatUtil = inject(ChatUtil);
  private readonly links = inject(OrderLinks);

  readonly deliveryOrder = input.required<DeliveryOrder>();
  readonly loading = input(false);

  readonly PresentAgencyWorkerListModal = output();
  readonly DeliveryOrderChangeStatus = output<DeliveryOrderStatus>();
  readonly CancelDeliveryOrder = output();
  readonly SendMyLocation = output();

  private readonly user = currentUser();
  private readonly connecting = connecting(this.loading);

  protected readonly actions = computed<Action[]>(() => {
    const job = this.deliveryOrder();
    if (isJobOver(job)) return [];
    const disabled = this.connecting();
    const step = (text: string, icon: string, to: DeliveryOrderStatus): Action => ({
      text,
      icon,
      look: job.worker_id ? 'main' : 'done',
      disabled,
      act: () => this.DeliveryOrderChangeStatus.emit(to),
    });
    const cancel = { ...usual.cancelDelivery, disabled, act: () => this.CancelDeliveryOrder.emit() };
    const assign: Action = {
      text: '배달배정',
      icon: carOutline,
      look: job.worker_id ? undefined : 'main',
      disabled,
      act: () => this.PresentAgencyWorkerListModal.emit(),
    };
    const others = [
      job.status === 'pending'
        ? step('배달접수', checkmarkDoneOutline, 'reception')
        : step('배달완료|단계', logOutOutline, 'completed'),
      ...(this.chatUtil.canDeliveryOrderCancel(job, this.user()) ? [cancel] : []),
    ];
    // Without a deliverer, finding one comes first.
    return job.worker_id ? [...others, assign] : [assign, ...others];
  });

  protected readonly more = computed<Action[][] | undefined>(() => {
    const job = this.deliveryOrder();
    if (isJobOver(job)) return undefined;
    const disabled = this.connecting();
    return [
      [
        { ...usual.sendLocation, disabled, act: () => this.SendMyLocation.emit() },
        { ...usual.map, disabled, act: () => this.links.map(job.order_id) },
        { ...usual.jobDetails, disabled, act: () => this.links.jobDetails(job) },
      ],
    ];
  });
}

/** Taking a job and giving it back, each after a question. Two bars offer it. */
export function acceptance(accept: () => void, withdraw: () => void) {
  const alerts = inject(AlertService);
  const askToWithdraw = () =>
    void alerts.confirm('배달 수락을 취소하시겠습니까?', withdraw, '', usual.withdraw.text, '닫기');
  return (disabled: boolean): Action[] => [
    { ...usual.accept, disabled, act: () => void alerts.confirm('배달을 수락하시겠습니까?', accept) },
    { ...usual.withdraw, disabled, act: askToWithdraw },
  ];
}

/** What an agency's deliverer can do with a job. */
@Component({
  selector: 'app-agency-delivery-order-worker-actions',
  imports: [ActionStrip],
  template: `<app-action-strip [actions]="actions()" [more]="more()" />`,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class AgencyDeliveryOrderWorkerActions {
  private readonly links = inject(OrderLinks);

  readonly deliveryOrder = input.required<DeliveryOrder>();
  readonly loading = input(false);

  readonly AcceptWorkerDeliveryOrder = output();
  readonly CancelWorkerDeliveryOrder = output();
  readonly SendMyLocation = output();

  private readonly connecting = connecting(this.loading);
  private readonly acceptance = acceptance(
    () => this.AcceptWorkerDeliveryOrder.emit(),
    () => this.CancelWorkerDeliveryOrder.emit(),
  );

  protected readonly actions = computed(() =>
    isJobOver(this.deliveryOrder()) ? [] : this.acceptance(this.connecting()),
  );

  protected readonly more = computed<Action[][] | undefined>(() => {
    const job = this.deliveryOrder();
    if (isJobOver(job)) return undefined;
    const disabled = this.connecting();
    return [
      [
        { ...usual.sendLocation, disabled, act: () => this.SendMyLocation.emit() },
        { ...usual.jobDetails, disabled, act: () => this.links.jobDetails(job) },
      ],
    ];
  });
}
