import { inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { filter } from 'rxjs';

import { LoginEventService } from '@/core/events/login-event-service';
import { sameId } from '@/core/records/same-id';
import { LoginResponse } from '@/core/user/auth';
import { UserService } from '@/core/user/user-service';
import { FirebaseAuthService } from '@/realtime/firebase-auth-service';

/** Counts sign-ins: only the newest one may navigate. */
let newest = 0;

/**
 * The last step of every way to sign in; `goOn` leaves the page or modal. Call it where that is built:
 *
 *   protected readonly authLogin = authLogin(() => this.leave());
 *
 * If the realtime database refuses, the page stays usable during a second try, which shows its own error. If that
 * succeeds, `goOn` runs after all.
 */
export function authLogin(goOn: () => Promise<unknown>): (answer: LoginResponse) => Promise<void> {
  const firebaseAuthService = inject(FirebaseAuthService);
  const loginEventService = inject(LoginEventService);
  const userService = inject(UserService);
  let late: number | undefined;

  loginEventService
    .getFirebaseLoginAfterObservable()
    .pipe(
      filter(() => late === newest),
      takeUntilDestroyed(),
    )
    .subscribe(() => {
      late = undefined;
      void goOn();
    });

  return async ({ user, token, firebase_token }) => {
    const mine = ++newest;
    const before = await userService.getCurrentUser();
    if (before?.id && !sameId(before.id, user.id)) {
      await loginEventService.publishLogoutBefore(before);
      await userService.removeCurrentUser();
    }
    // The live lists read the stored user as soon as the realtime database has let them in.
    await userService.saveSignIn(user, token);
    try {
      await firebaseAuthService.firebaseLogin(firebase_token);
    } catch (error) {
      console.warn('realtime sign-in', error);
      late = mine;
      void firebaseAuthService.tryFirebaseLogin();
      return;
    }
    await loginEventService.publishLoginAfter(user);
    await goOn();
  };
}
