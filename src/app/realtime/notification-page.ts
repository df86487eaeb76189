import { ChangeDetectionStrategy, Component, OnInit, inject, signal } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { IonBackButton } from '@ionic/angular/ion-back-button';
import { IonButtons } from '@ionic/angular/ion-buttons';
import { IonContent } from '@ionic/angular/ion-content';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonTitle } from '@ionic/angular/ion-title';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { TranslatePipe } from '@ngx-translate/core';

import { SafePipe } from '@/shared/text/safe';

import { UserNotificationEventService } from './user-notification-event-service';
import { UserNotification, UserNotificationService } from './user-notification-service';

@Component({
  selector: 'app-notification',
  imports: [IonBackButton, IonButtons, IonContent, IonHeader, IonTitle, IonToolbar, SafePipe, TranslatePipe],
  template: `
    <ion-header>
      <ion-toolbar>
        <ion-buttons slot="start"><ion-back-button defaultHref="/myinfo" /></ion-buttons>
        <ion-title>{{ '알림상세' | translate }}</ion-title>
      </ion-toolbar>
    </ion-header>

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
