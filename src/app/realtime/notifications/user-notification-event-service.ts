import { Injectable } from '@angular/core';
import { Observable, Subject } from 'rxjs';

import { Id } from '@/core/records/common';

/** Keeps the unread badges in step with the pages that read notifications and vouchers. */
@Injectable({ providedIn: 'root' })
export class UserNotificationEventService {
  private readonly unreadCountChangedSubject = new Subject<Id>();
  private readonly unreadCountClearSubject = new Subject<void>();
  private readonly unreadCountResetSubject = new Subject<number>();
  private readonly unreadCouponsCountClearSubject = new Subject<void>();
  private readonly unreadCouponsCountResetSubject = new Subject<number>();
  private readonly notificationCountChangedSubject = new Subject<unknown>();
  private readonly mastUserNotificationSubject = new Subject<unknown>();

  publishUnreadCountChangedSubject = (id: Id) => this.unreadCountChangedSubject.next(id);
  publishUnreadCountClearSubject = () => this.unreadCountClearSubject.next();
  publishUnreadCountResetSubject = (count: number) => this.unreadCountResetSubject.next(count);
  publishUnreadCouponsCountClearSubject = () => this.unreadCouponsCountClearSubject.next();
  publishUnreadCouponsCountResetSubject = (count: number) => this.unreadCouponsCountResetSubject.next(count);
  publishNotificationCountChangedSubject = (value: unknown) => this.notificationCountChangedSubject.next(value);
  publishMastUserNotificationSubjectSubject = (value: unknown) => this.mastUserNotificationSubject.next(value);

  getUnreadCountChangedSubjectObservable = (): Observable<Id> => this.unreadCountChangedSubject.asObservable();
  getUnreadCountClearSubjectObservable = (): Observable<void> => this.unreadCountClearSubject.asObservable();
  getUnreadCountResetSubjectObservable = (): Observable<number> => this.unreadCountResetSubject.asObservable();
  getUnreadCouponsCountClearSubjectObservable = (): Observable<void> =>
    this.unreadCouponsCountClearSubject.asObservable();
  getUnreadCouponsCountResetSubjectObservable = (): Observable<number> =>
    this.unreadCouponsCountResetSubject.asObservable();
  getNotificationCountChangedSubjectObservable = (): Observable<unknown> =>
    this.notificationCountChangedSubject.asObservable();
  getMastUserNotificationSubjectObservable = (): Observable<unknown> => this.mastUserNotificationSubject.asObservable();
}
