import { ChangeDetectionStrategy, Component, inject, input, linkedSignal } from '@angular/core';

import { AlertService } from '@/core/feedback/alert-service';
import { SoundService } from '@/core/feedback/sound-service';
import { ToastService } from '@/core/feedback/toast-service';
import { OwnOverlay } from '@/core/overlays/own-overlay';
import { Order } from '@/core/records/order';

import { checkMinutes } from './minutes-check';
import { MinutesForm } from './minutes-form';

/** How long the kitchen takes. Asked before an order is prepared, it needs no answer. */
@Component({
  selector: 'app-packing-change-modal',
  imports: [MinutesForm],
  template: `
    <app-minutes-form
      heading="조리(준비)시간 변경"
      label="준비시간"
      [(value)]="text"
      (confirmed)="select()"
      (closed)="close()"
    />
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PackingChangeModal {
  private readonly alertService = inject(AlertService);
  private readonly overlay = inject(OwnOverlay);
  private readonly soundService = inject(SoundService);
  private readonly toastService = inject(ToastService);

  readonly order = input.required<Pick<Order, 'cooking_minute'>>();
  readonly isRequire = input(true);

  protected readonly text = linkedSignal(() => String(this.order().cooking_minute ?? ''));

  protected select(): void {
    const missing = this.isRequire() ? '준비시간을 입력해주세요' : '';
    const { minutes, wrong } = checkMinutes(this.text(), { missing, most: 60 });
    if (wrong) {
      void this.soundService.playError();
      void this.toastService.warningMiddleToast(wrong);
    } else if (minutes === undefined || minutes === Number(this.order().cooking_minute ?? NaN)) this.close();
    else if (this.isRequire()) void this.alertService.confirm('준비시간을 변경하시겠습니까?', () => this.done(minutes));
    else this.done(minutes);
  }

  protected close(): void {
    void this.overlay.close({ cookingMinute: this.order().cooking_minute }, 'close');
  }

  private done(cookingMinute: number): void {
    void this.overlay.close({ cookingMinute }, 'changed');
  }
}
