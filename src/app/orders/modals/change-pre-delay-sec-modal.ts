import { ChangeDetectionStrategy, Component, computed, inject, input, linkedSignal } from '@angular/core';

import { AlertService } from '@/core/feedback/alert-service';
import { SoundService } from '@/core/feedback/sound-service';
import { ToastService } from '@/core/feedback/toast-service';
import { OwnOverlay } from '@/core/overlays/own-overlay';
import { Order } from '@/core/records/order';

import { checkMinutes } from './minutes-check';
import { MinutesForm } from './minutes-form';

/** How much later than promised a delivery comes. */
@Component({
  selector: 'app-change-pre-delay-sec-modal',
  imports: [MinutesForm],
  template: `
    <app-minutes-form
      heading="배달 지연시간 변경"
      label="배달 지연시간"
      confirmText="변경"
      [(value)]="text"
      (confirmed)="select()"
      (closed)="close()"
    />
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ChangePreDelaySecModal {
  private readonly alertService = inject(AlertService);
  private readonly overlay = inject(OwnOverlay);
  private readonly soundService = inject(SoundService);
  private readonly toastService = inject(ToastService);

  readonly order = input.required<Pick<Order, 'pre_delay_sec'>>();

  private readonly before = computed(() => {
    const { pre_delay_sec } = this.order();
    return pre_delay_sec ? Math.floor(pre_delay_sec / 60) : undefined;
  });
  protected readonly text = linkedSignal(() => String(this.before() ?? ''));

  protected select(): void {
    const { minutes, wrong } = checkMinutes(this.text(), { missing: '배달 지연시간을 입력해주세요' });
    if (wrong || minutes === undefined) {
      void this.soundService.playError();
      void this.toastService.warningMiddleToast(wrong ?? '');
    } else if (minutes === this.before()) this.close();
    else {
      void this.alertService.confirm('배달 지연시간을 변경하시겠습니까?', () => {
        void this.overlay.close({ preDelaySec: minutes * 60 }, 'changed');
      });
    }
  }

  protected close(): void {
    void this.overlay.close({}, 'close');
  }
}
