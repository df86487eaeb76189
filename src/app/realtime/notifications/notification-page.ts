import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { IonContent } from '@ionic/angular/ion-content';
import { tap } from 'rxjs';

import { ListState } from '@/shared/lists/list-state';
import { record } from '@/shared/once/record';
import { PageHeader } from '@/shared/page/page-header';
import { SafePipe } from '@/shared/text/safe';

import { UserNotificationEventService } from './user-notification-event-service';
import { UserNotificationService } from './user-notification-service';

/** One notification. The backend takes it as read once it is asked for. */
@Component({
  selector: 'app-notification',
  imports: [IonContent, ListState, PageHeader, SafePipe],
  template: `
    <ion-header appPage="알림상세" back="/myinfo" />

    <ion-content class="padded">
      <app-list-state [list]="notification" skeleton="shop-description" />
      @if (notification.value(); as shown) {
        <h2 class="section-title">{{ shown.data.message }}</h2>
        <time class="muted">{{ shown.created_at }}</time>
        @if (shown.data.detail; as detail) {
          <div class="rich-text" [innerHTML]="detail | safe: 'html'"></div>
        }
      }
    </ion-content>
  `,
  styles: `
    time {
      display: block;
      margin-bottom: var(--space-4);
      font-size: var(--text-s);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class NotificationPage {
  private readonly events = inject(UserNotificationEventService);
  private readonly notifications = inject(UserNotificationService);
  private readonly id = inject(ActivatedRoute).snapshot.paramMap.get('id')!;

  protected readonly notification = record(() =>
    this.notifications
      .userNotification(this.id)
      .pipe(tap((found) => found && this.events.publishUnreadCountChangedSubject(this.id))),
  );

  constructor() {
    void this.notification.refresh();
  }
}
