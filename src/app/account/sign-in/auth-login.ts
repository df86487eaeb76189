import { DestroyRef, inject } from '@angular/core';
import { filter, take } from 'rxjs';

import { LoginEventService } from '@/core/events/login-event-service';
import { sameId } from '@/core/records/same-id';
import { LoginResponse } from '@/core/user/auth';
import { UserService } from '@/core/user/user-service';
import { FirebaseAuthService } from '@/realtime/firebase-auth-service';

/** Counts sign-ins: only the newest one may be announced late. */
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
  const destroyRef = inject(DestroyRef);
  const firebaseAuthService = inject(FirebaseAuthService);
  const loginEventService = inject(LoginEventService);
  const userService = inject(UserService);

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
      // Announced also if the page is left by then: the backend learns from this whose phone it has to call.
      loginEventService
        .getFirebaseLoginAfterObservable()
        .pipe(
          take(1),
          filter(() => mine === newest),
        )
        .subscribe(async () => {
          // They may have signed out since.
          if (!sameId((await userService.getCurrentUser())?.id, user.id)) return;
          await loginEventService.publishLoginAfter(user);
          if (!destroyRef.destroyed) await goOn();
        });
      void firebaseAuthService.tryFirebaseLogin();
      return;
    }
    await loginEventService.publishLoginAfter(user);
    await goOn();
  };
}
