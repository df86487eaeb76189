import { Injectable, inject } from '@angular/core';
import { Observable, Subject } from 'rxjs';

import { sameId } from '../records/same-id';
import { User } from '../records/user';
import { UserService } from '../user/user-service';

/** Signing in and out, in the app and in the realtime database. Who subscribes later doesn't hear earlier events. */
@Injectable({ providedIn: 'root' })
export class LoginEventService {
  private readonly userService = inject(UserService);

  private readonly logoutBefore = new Subject<User>();
  private readonly logoutFailed = new Subject<User>();
  private readonly loginAfter = new Subject<User>();
  private readonly firebaseLoginBefore = new Subject<void>();
  private readonly firebaseLoginAfter = new Subject<void>();
  private readonly currentUserChanged = new Subject<User>();

  /** Listeners can still read the stored user. */
  publishLogoutBefore(user: User): Promise<void> {
    this.logoutBefore.next(user);
    return Promise.resolve();
  }

  /** The user is still signed in: listeners restore what they had ended. */
  publishLogoutFailed = (user: User) => this.logoutFailed.next(user);

  publishLoginAfter(user: User): Promise<void> {
    this.loginAfter.next(user);
    return Promise.resolve();
  }

  publishFirebaseLoginBefore = () => this.firebaseLoginBefore.next();
  publishFirebaseLoginAfter = () => this.firebaseLoginAfter.next();

  /** Stores the user before listeners are called. Does nothing when somebody else, or nobody, is signed in by now. */
  async publishCurrentUserChanged(user: User): Promise<void> {
    if (!sameId((await this.userService.getCurrentUser())?.id, user.id)) return;
    await this.userService.saveCurrentUser(user);
    this.currentUserChanged.next(user);
  }

  getLogoutBeforeObservable = (): Observable<User> => this.logoutBefore.asObservable();
  getLogoutFailedObservable = (): Observable<User> => this.logoutFailed.asObservable();
  getLoginAfterObservable = (): Observable<User> => this.loginAfter.asObservable();
  getFirebaseLoginBeforeObservable = (): Observable<void> => this.firebaseLoginBefore.asObservable();
  getFirebaseLoginAfterObservable = (): Observable<void> => this.firebaseLoginAfter.asObservable();
  getCurrentUserChangedObservable = (): Observable<User> => this.currentUserChanged.asObservable();
}
