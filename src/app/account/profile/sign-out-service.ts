import { Injectable, inject } from '@angular/core';
import { NavController } from '@ionic/angular/nav-controller';
import { lastValueFrom } from 'rxjs';

import { LoginEventService } from '@/core/events/login-event-service';
import { Failures } from '@/core/feedback/failures';
import { LoadingService } from '@/core/feedback/loading-service';
import { ToastService } from '@/core/feedback/toast-service';
import { User } from '@/core/records/user';
import { Auth } from '@/core/user/auth';
import { UserService } from '@/core/user/user-service';
import { ConnectService } from '@/realtime/connect-service';
import { FirebaseAuthService } from '@/realtime/firebase-auth-service';

/** Signs out, or deletes the account. */
@Injectable({ providedIn: 'root' })
export class SignOutService {
  private readonly auth = inject(Auth);
  private readonly connectService = inject(ConnectService);
  private readonly failures = inject(Failures);
  private readonly firebaseAuthService = inject(FirebaseAuthService);
  private readonly loadingService = inject(LoadingService);
  private readonly loginEventService = inject(LoginEventService);
  private readonly navigation = inject(NavController);
  private readonly toastService = inject(ToastService);
  private readonly userService = inject(UserService);

  async logout(user: User): Promise<void> {
    const loading = await this.loadingService.presentLoading();
    // First, while the listeners can still write as this user, for example that they are offline.
    await this.loginEventService.publishLogoutBefore(user);
    try {
      await lastValueFrom(this.auth.logout());
    } catch (reason) {
      void loading.dismiss();
      this.failures.tell(reason, { words: '로그아웃에 실패하였습니다' });
      await this.comeBack(user);
      return;
    }
    void loading.dismiss();
    // Once more: if the line came back meanwhile, the live lists have begun again.
    await this.loginEventService.publishLogoutBefore(user);
    await this.leaveDevice();
    await this.navigation.navigateRoot('/myinfo', { animationDirection: 'back' });
  }

  /** Once the backend has deleted the account, this device signs out whatever else fails. */
  async expire(user: User): Promise<void> {
    await lastValueFrom(this.auth.expire());
    await this.loginEventService.publishLogoutBefore(user);
    // Removed first, so that the next request's 401 doesn't show "your sign-in has expired".
    await this.userService.removeCurrentUser();
    await lastValueFrom(this.auth.logout()).catch(() => undefined);
    await this.leaveDevice();
    await this.navigation.navigateRoot('/myinfo', { animationDirection: 'back' });
    void this.toastService.successTopToast('정상적으로 탈퇴처리 되었습니다');
  }

  private async leaveDevice(): Promise<void> {
    await this.auth.logoutStorage();
    await this.firebaseAuthService.firebaseLogout().catch((error: unknown) => console.warn('realtime logout', error));
    void this.auth.logoutFacebook().catch(() => undefined);
  }

  /** The sign-out failed: restores the live lists and the presence that were just ended. */
  private async comeBack(user: User): Promise<void> {
    // After a 401 the error interceptor signs the user out meanwhile.
    await new Promise((resolve) => setTimeout(resolve, 500));
    if (!(await this.userService.getCurrentUser())?.id) return;
    this.loginEventService.publishLogoutFailed(user);
    await this.firebaseAuthService.tryFirebaseLogin();
    await this.connectService.setOnline(user.id!).catch((error: unknown) => console.warn('presence', error));
  }
}
