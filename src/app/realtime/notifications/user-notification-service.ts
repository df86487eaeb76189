import { HttpClient } from '@angular/common/http';
import { Injectable, inject } from '@angular/core';
import { Observable } from 'rxjs';

import { api } from '@/core/http/api';
import { Id, Paged } from '@/core/records/common';

export interface UserNotification {
  id: Id;
  data: { message: string; detail?: string };
  created_at: string;
  read_at?: string | null;
}

/** The notifications that somebody finds in their list, read or unread. */
@Injectable({ providedIn: 'root' })
export class UserNotificationService {
  private readonly http = inject(HttpClient);

  unread = () => this.http.get<unknown>(api`/unread-notification-total`);
  unreadNotificationTotal = () => this.unread();
  sendUserNotification = (body: object) => this.http.post(api`/send-user-notification`, body);
  userNotifications = () => this.http.get<UserNotification[]>(api`/user-notifications`);
  markUserNotifications = () => this.http.put(api`/mark-user-notifications`, {});
  markerUserNotification = (id: Id) => this.http.put(api`/mark-user-notification`, { id });

  userNotificationsTable(params: { page: string }): Observable<Paged<UserNotification>> {
    return this.http.get<Paged<UserNotification>>(api`/user-notifications-table`, { params });
  }

  userNotification(id: Id): Observable<UserNotification> {
    return this.http.get<UserNotification>(api`/user-notification/${id}`);
  }
}
