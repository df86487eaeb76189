import { ChangeDetectionStrategy, Component, OnInit, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { RouterLink } from '@angular/router';
import { IonContent } from '@ionic/angular/ion-content';
import { IonRefresher } from '@ionic/angular/ion-refresher';
import { IonRefresherContent } from '@ionic/angular/ion-refresher-content';
import { TranslatePipe } from '@ngx-translate/core';
import { checkmarkDoneOutline } from 'ionicons/icons';

import { Icon } from '@/core/icon';
import { Id } from '@/core/records/common';
import { sameId } from '@/core/records/same-id';
import { ListState } from '@/shared/lists/list-state';
import { MoreRows } from '@/shared/lists/more-rows';
import { busy } from '@/shared/once/busy';
import { pagedList } from '@/shared/once/paged-list';
import { pullToRefresh } from '@/shared/once/pull';
import { PageHeader } from '@/shared/page/page-header';

import { UserNotificationEventService } from './user-notification-event-service';
import { UserNotificationService } from './user-notification-service';

@Component({
  selector: 'app-notifications',
  imports: [
    Icon,
    IonContent,
    IonRefresher,
    IonRefresherContent,
    ListState,
    MoreRows,
    PageHeader,
    RouterLink,
    TranslatePipe,
  ],
  templateUrl: './notifications-page.html',
  styleUrl: './notifications-page.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class NotificationsPage implements OnInit {
  private readonly events = inject(UserNotificationEventService);
  private readonly notifications = inject(UserNotificationService);
  protected readonly icon = checkmarkDoneOutline;

  protected readonly list = pagedList((page) => this.notifications.userNotificationsTable({ page: String(page) }));
  protected readonly pull = pullToRefresh((event) => this.list.refresh(event));
  protected readonly marking = busy();

  constructor() {
    this.events
      .getUnreadCountChangedSubjectObservable()
      .pipe(takeUntilDestroyed())
      .subscribe((id) => this.read((row) => sameId(row.id, id)));
  }

  ngOnInit(): void {
    void this.list.refresh();
  }

  protected async markAll(): Promise<void> {
    try {
      await this.marking.run(() => this.notifications.markUserNotifications());
    } catch {
      return;
    }
    this.read(() => true);
    this.events.publishUnreadCountClearSubject();
  }

  private read(which: (row: { id: Id }) => boolean): void {
    const now = new Date().toISOString();
    this.list.rows.update((rows) => rows.map((row) => (which(row) ? { ...row, read_at: row.read_at ?? now } : row)));
  }
}
