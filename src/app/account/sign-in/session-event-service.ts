import { Injectable } from '@angular/core';
import { Observable, Subject } from 'rxjs';

/** Tells the sign-in page who has just signed up. */
@Injectable({ providedIn: 'root' })
export class SessionEventService {
  private readonly registered = new Subject<{ email: string }>();

  publishRegistered = (account: { email: string }) => this.registered.next(account);
  getRegisteredObservable = (): Observable<{ email: string }> => this.registered.asObservable();
}
