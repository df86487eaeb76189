import { ChangeDetectionStrategy, Component, OnInit, inject, signal } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { IonContent } from '@ionic/angular/ion-content';

import { PageHeader } from '@/shared/lists/page-header';
import { SafePipe } from '@/shared/text/safe';

import { UserNotificationEventService } from './user-notification-event-service';
import { UserNotification, UserNotificationService } from './user-notification-service';

@Component({
  selector: 'app-notification',
  imports: [IonContent, PageHeader, SafePipe],
  template: `
    <ion-header appPage="알림상세" back="/myinfo" />

    <ion-content class="padded">
      @if (notification(); as shown) {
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
export class NotificationPage implements OnInit {
  private readonly events = inject(UserNotificationEventService);
  private readonly notifications = inject(UserNotificationService);
  private readonly route = inject(ActivatedRoute);

  protected readonly notification = signal<UserNotification | undefined>(undefined);

  ngOnInit(): void {
    const id = this.route.snapshot.paramMap.get('id')!;
    this.notifications.userNotification(id).subscribe({
      next: (notification) => {
        this.notification.set(notification);
        this.events.publishUnreadCountChangedSubject(id);
      },
      // The request's own handling has said what happened.
      error: () => {},
    });
  }
}
