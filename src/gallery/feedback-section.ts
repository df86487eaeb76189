import { ChangeDetectionStrategy, Component, inject } from '@angular/core';

import { AlertService } from '@/core/feedback/alert-service';
import { LoadingService } from '@/core/feedback/loading-service';
import { ToastService } from '@/core/feedback/toast-service';

import { Piece } from './piece';

@Component({
  selector: 'app-feedback-section',
  imports: [Piece],
  template: `
    @for (group of groups; track group.name) {
      <app-piece [name]="group.name">
        <p>
          @for (action of group.actions; track action[0]) {
            <button class="button" type="button" (click)="action[1]()">{{ action[0] }}</button>
          }
        </p>
      </app-piece>
    }
  `,
  styles: `
    p {
      display: flex;
      flex-wrap: wrap;
      gap: var(--space-2);
      margin: 0;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class FeedbackSection {
  private readonly alerts = inject(AlertService);
  private readonly loading = inject(LoadingService);
  private readonly toasts = inject(ToastService);

  protected readonly groups: { name: string; actions: [label: string, run: () => unknown][] }[] = [
    {
      name: 'Toasts',
      actions: [
        ['Success, top', () => this.toasts.successTopToast('주문이 접수되었습니다')],
        ['Warning, middle', () => this.toasts.warningMiddleToast('메뉴를 선택해 주세요')],
        ['Two lines', () => this.toasts.warningLongMiddleToast('메뉴를 선택해 주세요', '메뉴를 준비중입니다')],
        ['Danger, bottom', () => this.toasts.dangerBottomToast('주문이 취소되었습니다')],
        ['Network', () => this.toasts.networkToast()],
        ['Notification', () => this.toasts.notificationToast('Bún Chả Cô Ba', 'Your food is on the way', '/gallery')],
      ],
    },
    {
      name: 'Alerts',
      actions: [
        ['Question', () => this.alerts.confirm('주문이 취소되었습니다', () => undefined, '메뉴를 준비중입니다')],
        ['Notice', () => this.alerts.confirmOk('주문이 접수되었습니다', () => undefined)],
        ['Number', () => this.alerts.promptNumber('배달비', () => undefined)],
        ['Text', () => this.alerts.prompt('고객정보', () => undefined)],
      ],
    },
    {
      name: 'Waiting',
      actions: [
        ['Card', () => this.loading.presentLoading()],
        ['Spinner alone', () => this.loading.presentCleanLoading()],
      ],
    },
  ];
}
