import { Injectable, inject } from '@angular/core';
import { firstValueFrom } from 'rxjs';

import { AlertService } from '@/core/feedback/alert-service';
import { ModalController } from '@/core/overlays/modal-controller';
import { DeliveryOrder, DeliveryOrderStatus, Order } from '@/core/records/order';
import { sameId } from '@/core/records/same-id';
import { DeliveryOrderService } from '@/core/transactions/delivery-order-service';
import { DeliveryOrderComponentService } from '@/delivery/delivery-order-component-service';
import { DeliveryRealtimeService } from '@/delivery/delivery-realtime-service';
import { chooseAgencyWorker } from '@/delivery/open-worker-modals';
import { DeliveryOrderRealtimeService } from '@/realtime/delivery-order-realtime-service';
import { OrderRealtimeService } from '@/realtime/order-realtime-service';
import { RealtimeOrder } from '@/realtime/records';

import { Room } from './room';
import { RoomSending } from './room-sending';

/** Who brings an order, and how: what a job without an agency has no longer. */
const assignment = [
  'worker_id',
  'delivery_type',
  'delivery_room_id',
  'worker',
  'agency_id',
  'grab_price',
  'delivery_order_id',
] as const satisfies (keyof Order)[];

/** What shop, agency and deliverer do with a job, in its own room or in that of the order. */
@Injectable()
export class DeliveryOrderActions {
  private readonly alertService = inject(AlertService);
  private readonly deliveryOrderComponentService = inject(DeliveryOrderComponentService);
  private readonly deliveryOrderRealtimeService = inject(DeliveryOrderRealtimeService);
  private readonly deliveryOrderService = inject(DeliveryOrderService);
  private readonly deliveryRealtimeService = inject(DeliveryRealtimeService);
  private readonly modals = inject(ModalController);
  private readonly orderRealtimeService = inject(OrderRealtimeService);
  private readonly room = inject(Room);
  private readonly sending = inject(RoomSending);

  /** A new job counts as received when the agency opens it. */
  begin(): void {
    const job = this.room.deliveryOrder();
    const isAgency = sameId(job?.agency?.owner_id, this.room.currentUser()?.id);
    if (job?.status === 'pending' && isAgency) void this.deliveryOrderChangeStatus('reception');
  }

  cancelDeliveryOrder(): void {
    void this.alertService.confirm(
      '배달 요청을 취소 하시겠습니까?',
      () => void this.deliveryOrderChangeStatus('canceled'),
    );
  }

  /** From the order's room the job is looked up, and its own room hears nothing of it. */
  async acceptWorkerDeliveryOrder(): Promise<void> {
    const isHere = this.room.type === 'delivery_orders';
    if (!isHere) this.room.deliveryOrder.set(await this.jobOfOrder());
    await this.deliveryOrderChangeStatus('processing', isHere);
  }

  /** The deliverer gives the job back to the agency. */
  async cancelWorkerDeliveryOrder(): Promise<void> {
    const isHere = this.room.type === 'delivery_orders';
    const job = isHere ? this.room.deliveryOrder() : await this.jobOfOrder();
    if (!job) return;
    const deliverer = isHere ? job.worker_id : this.room.currentUser()?.id;
    await this.deliveryOrderComponentService.updateDeliveryWorker(
      deliverer,
      '',
      { ...job },
      (_, changed) => this.room.deliveryOrder.set(changed),
      isHere ? () => this.sending.sayLast('배달 요청을 취소하였습니다') : undefined,
    );
  }

  async presentAgencyWorkerListModal(): Promise<void> {
    const job = this.room.deliveryOrder();
    if (job) await chooseAgencyWorker(this.modals, { ...job });
  }

  async deliveryOrderChangeStatus(status: DeliveryOrderStatus, says = true): Promise<void> {
    const job = this.room.deliveryOrder();
    if (!job) return;
    const answer = await this.room.acting
      .run(() => firstValueFrom(this.deliveryOrderService.changeStatus(job.id!, status)))
      .catch((error: unknown) => void console.info('a job', error));
    if (!answer) return;
    const { worker_id, worker, updated_at, order } = answer.delivery_order;
    const changed: DeliveryOrder = {
      ...job,
      status: answer.delivery_order.status ?? status,
      worker_id,
      worker,
      updated_at,
      order,
    };
    this.room.deliveryOrder.set(changed);
    try {
      const isCanceled = changed.status === 'canceled';
      await this.deliveryOrderRealtimeService.updateDeliveryOrder(changed, [
        'status',
        'updated_at',
        ...(isCanceled ? (['worker_id', 'worker'] as const) : []),
      ]);
      if (isCanceled && order) {
        const before = job.worker_id;
        if (before) await this.deliveryRealtimeService.deleteDeliveryOrder(job, order as RealtimeOrder, before);
        await this.orderRealtimeService.updateOrder(order as Order, assignment);
      }
    } catch (error) {
      console.warn('live job', error);
    }
    if (says) await this.sending.sendMessage(answer.message);
  }

  private async jobOfOrder(): Promise<DeliveryOrder | undefined> {
    const id = this.room.order()?.delivery_order_id;
    const job = id ? await this.deliveryOrderRealtimeService.getDeliveryOrderOnce(id) : undefined;
    return (job as DeliveryOrder | null) ?? undefined;
  }
}
