import { Injectable, inject } from '@angular/core';
import { firstValueFrom } from 'rxjs';

import { AlertService } from '@/core/feedback/alert-service';
import { ToastService } from '@/core/feedback/toast-service';
import { quietly } from '@/core/http/api';
import { ModalController } from '@/core/overlays/modal-controller';
import { DeliveryOrder, DeliveryOrderStatus } from '@/core/records/order';
import { isJobOver } from '@/core/records/order-status';
import { sameId } from '@/core/records/same-id';
import { DeliveryOrderService } from '@/core/transactions/delivery-order-service';
import { DeliveryOrderComponentService } from '@/delivery/delivery-order-component-service';
import { chooseAgencyWorker } from '@/delivery/open-worker-modals';
import { untold } from '@/orders/order-move';
import { DeliveryOrderRealtimeService } from '@/realtime/delivery-order-realtime-service';
import { Steps } from '@/realtime/steps';

import { Room } from './room';

/** What shop, agency and deliverer do with a job, in its own room or in that of the order. */
@Injectable()
export class DeliveryOrderActions {
  private readonly alertService = inject(AlertService);
  private readonly deliveryOrderComponentService = inject(DeliveryOrderComponentService);
  private readonly deliveryOrderRealtimeService = inject(DeliveryOrderRealtimeService);
  private readonly deliveryOrderService = inject(DeliveryOrderService);
  private readonly modals = inject(ModalController);
  private readonly room = inject(Room);
  private readonly steps = inject(Steps);
  private readonly toastService = inject(ToastService);

  /**
   * For the agency: opening a new job marks it as received. Otherwise looks whether the deliverer has given the job
   * back, but was cut off before everybody knew.
   */
  begin(): void {
    const job = this.room.deliveryOrder();
    const isAgency = sameId(job?.agency?.owner_id, this.room.currentUser()?.id);
    if (!job || !isAgency || isJobOver(job)) return;
    if (job.status === 'pending') void this.deliveryOrderChangeStatus('reception');
    else if (job.worker_id) void this.lookWhoBringsIt(job);
  }

  cancelDeliveryOrder(): void {
    void this.alertService.confirm(
      '배달 요청을 취소 하시겠습니까?',
      () => void this.deliveryOrderChangeStatus('canceled'),
      '',
      '배달취소',
      '닫기',
    );
  }

  /** In the order's room the job has to be loaded first, and the job's own room gets no message. */
  async acceptWorkerDeliveryOrder(): Promise<void> {
    const isHere = this.room.type === 'delivery_orders';
    if (!isHere) this.room.deliveryOrder.set(await this.jobOfOrder());
    const isTold = await this.deliveryOrderChangeStatus('processing', isHere);
    if (isTold && !isHere) void this.toastService.successTopToast('배달을 수락하였습니다');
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
      isHere ? '배달 요청을 취소하였습니다' : undefined,
    );
  }

  async presentAgencyWorkerListModal(): Promise<void> {
    const job = this.room.deliveryOrder();
    if (job) await chooseAgencyWorker(this.modals, { ...job });
  }

  /** Resolves to whether the live database has the new status. */
  async deliveryOrderChangeStatus(status: DeliveryOrderStatus, says = true): Promise<boolean> {
    const job = this.room.deliveryOrder();
    if (!job) return false;
    const taken = await this.room.acting
      .run(() => this.steps.jobs.take(job, status, { isSilent: !says }))
      .catch((error: unknown) => void console.info('a job', error));
    if (!taken) return false;
    if (taken.outcome === 'overtaken') {
      // The room shows by now what others have made of it.
      void this.toastService.warningTopToast('그동안 다른 사람도 같은 항목을 변경했습니다');
      return false;
    }
    const { worker_id, worker, updated_at, order } = taken.answer.delivery_order;
    this.room.deliveryOrder.set({ ...job, status, worker_id, worker, updated_at, order });
    if (taken.outcome === 'untold') void this.toastService.dangerTopToast(untold);
    return taken.outcome === 'told';
  }

  private async lookWhoBringsIt(job: DeliveryOrder): Promise<void> {
    const now = await firstValueFrom(this.deliveryOrderService.getById(job.id!, quietly())).catch(() => job);
    // Other changes are left to the phones that made them: they may be writing right now.
    if (!sameId(now.worker_id, job.worker_id)) await this.steps.sendings.catchUp(job);
  }

  private async jobOfOrder(): Promise<DeliveryOrder | undefined> {
    const id = this.room.order()?.delivery_order_id;
    const job = id ? await this.deliveryOrderRealtimeService.getDeliveryOrderOnce(id) : undefined;
    return (job as DeliveryOrder | null) ?? undefined;
  }
}
