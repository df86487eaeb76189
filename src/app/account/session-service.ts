import { Injectable, inject } from '@angular/core';

import { LoginEventService } from '@/core/events/login-event-service';
import { LoginResponse } from '@/core/user/auth';
import { UserService } from '@/core/user/user-service';
import { FirebaseAuthService } from '@/realtime/firebase-auth-service';

/** What every way of signing in ends with. */
@Injectable({ providedIn: 'root' })
export class SessionService {
  private readonly firebaseAuthService = inject(FirebaseAuthService);
  private readonly loginEventService = inject(LoginEventService);
  private readonly userService = inject(UserService);

  async authLogin({ user, token, firebase_token }: LoginResponse): Promise<void> {
    await this.userService.saveCurrentUser(user);
    await this.userService.saveAuthToken(token);
    try {
      await this.firebaseAuthService.firebaseLogin(firebase_token);
    } catch (error) {
      // The person is signed in. This tries again and explains itself should it fail once more.
      console.warn('realtime sign-in', error);
      void this.firebaseAuthService.tryFirebaseLogin();
      return;
    }
    await this.loginEventService.publishLoginAfter(user);
  }
}
