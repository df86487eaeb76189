import { ChangeDetectionStrategy, Component, OnInit, inject, input, signal, viewChild } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { closeOutline } from 'ionicons/icons';

import { AlertService } from '@/core/feedback/alert-service';
import { ToastService } from '@/core/feedback/toast-service';
import { Icon } from '@/core/icon';
import { OwnOverlay } from '@/core/overlays/own-overlay';
import { Id } from '@/core/records/common';
import { DeliveryOrder } from '@/core/records/order';

import { DeliveryOrderComponentService } from './delivery-order-component-service';
import { WorkerChoice } from './worker-choice';

/** Which of its deliverers an agency sends. */
@Component({
  selector: 'app-agency-worker-list-modal',
  imports: [Icon, TranslatePipe, WorkerChoice],
  template: `
    <div class="ion-content-scroll-host padded">
      <header>
        <h1 class="section-title">{{ '배달직원 선택' | translate }}</h1>
        <button class="round-button" type="button" [attr.aria-label]="'닫기' | translate" (click)="close()">
          <app-icon [icon]="icon" />
        </button>
      </header>
      <app-worker-choice
        [shopId]="deliveryOrder().shop_id!"
        [agencyId]="deliveryOrder().agency_id"
        [(chosen)]="workerId"
      />
    </div>
    <footer>
      <button class="button" type="button" (click)="cancel()">{{ '배정취소' | translate }}</button>
      <button class="button main" type="button" (click)="select()">{{ '배정완료' | translate }}</button>
    </footer>
  `,
  styleUrl: './worker-modal.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class AgencyWorkerListModal implements OnInit {
  private readonly alertService = inject(AlertService);
  private readonly deliveryOrderComponentService = inject(DeliveryOrderComponentService);
  private readonly overlay = inject(OwnOverlay);
  private readonly toastService = inject(ToastService);
  protected readonly icon = closeOutline;

  readonly deliveryOrder = input.required<DeliveryOrder>();

  private readonly workers = viewChild.required(WorkerChoice);
  protected readonly workerId = signal<Id>('');

  ngOnInit(): void {
    this.workerId.set(String(this.deliveryOrder().worker_id ?? ''));
  }

  protected select(): void {
    const chosen = this.workerId();
    // Choosing nobody is allowed: it takes the job back.
    if (!chosen) return this.cancel();
    if (!this.workers().hasChosen()) {
      void this.toastService.warningMiddleToast('내부 직원을 선택해주세요');
      return;
    }
    void this.alertService.confirm('배달 직원을 배정하시겠습니까?', () => void this.updateDelivery(chosen));
  }

  protected cancel(): void {
    const unassign = () => void this.updateDelivery('');
    void this.alertService.confirm('배정을 취소 하시겠습니까?', unassign, '', '배정취소', '닫기');
  }

  protected close(): void {
    void this.overlay.close({ state: 'close' });
  }

  private async updateDelivery(chosen: Id): Promise<void> {
    const job = this.deliveryOrder();
    await this.deliveryOrderComponentService.updateDeliveryWorker(job.worker_id, chosen, job, ({ order_message }) => {
      void this.overlay.close({ state: 'selected', orderMessage: order_message });
    });
  }
}
