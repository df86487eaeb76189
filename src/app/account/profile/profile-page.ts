import { ChangeDetectionStrategy, Component, OnInit, computed, inject, signal } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { NavController } from '@ionic/angular/nav-controller';
import { TranslatePipe } from '@ngx-translate/core';
import { chevronForward, pencil } from 'ionicons/icons';

import { LoginEventService } from '@/core/events/login-event-service';
import { AlertService } from '@/core/feedback/alert-service';
import { ToastService } from '@/core/feedback/toast-service';
import { nationalNumber } from '@/core/format/telephone';
import { Icon } from '@/core/icon';
import { ModalController } from '@/core/overlays/modal-controller';
import { User } from '@/core/records/user';
import { Auth } from '@/core/user/auth';
import { UserService } from '@/core/user/user-service';
import { ConnectService } from '@/realtime/connect-service';
import { busy } from '@/shared/once/busy';
import { PageHeader } from '@/shared/page/page-header';
import { Transform } from '@/shared/text/transform';

import { openPhoneVerify } from './open-phone-verify';
import { openAvatarEdit, openNameEdit, openPasswordEdit } from './open-profile-edits';
import { SignOutService } from './sign-out-service';

const usualCode = '82';

/** The profile, with signing out and deleting the account. */
@Component({
  selector: 'app-profile',
  imports: [Icon, IonContent, PageHeader, TranslatePipe],
  templateUrl: './profile-page.html',
  styleUrl: './profile-page.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ProfilePage implements OnInit {
  private readonly alertService = inject(AlertService);
  private readonly auth = inject(Auth);
  private readonly connectService = inject(ConnectService);
  private readonly loginEventService = inject(LoginEventService);
  private readonly modals = inject(ModalController);
  private readonly navigation = inject(NavController);
  private readonly signOutService = inject(SignOutService);
  private readonly toastService = inject(ToastService);
  private readonly transform = inject(Transform);
  private readonly userService = inject(UserService);
  protected readonly icons = { chevronForward, pencil };
  private readonly acting = busy({ overlay: true });

  protected readonly user = signal<User | null>(null);
  protected readonly formatedTelephone = computed(() => {
    const { telephone, calling_code } = this.user() ?? {};
    return telephone && this.transform.formatPhoneE164ToReadable(`${calling_code || usualCode}${telephone}`);
  });

  async ngOnInit(): Promise<void> {
    void this.connectService.checkFbStatus(2000);
    const user = await this.userService.getCurrentUser();
    if (!user?.id) {
      await this.navigation.navigateRoot('/myinfo', { animationDirection: 'back' });
      return;
    }
    this.user.set(user);
    this.getMe();
  }

  protected presentAvatarEditModal(): void {
    void openAvatarEdit(this.modals, this.user()!, () =>
      this.auth.me().subscribe({ next: (user) => void this.change(user), error: () => {} }),
    );
  }

  protected presentNameEditModal(): void {
    void openNameEdit(this.modals, this.user()!, (name) => {
      void this.change({ name });
      void this.toastService.successTopToast('이름이 변경되었습니다');
    });
  }

  protected async presentPasswordEditModal(): Promise<void> {
    const { role } = await openPasswordEdit(this.modals);
    if (role === 'update') await this.toastService.successTopToast('비밀번호가 변경되었습니다');
  }

  protected async presentPhoneVerifyModal(): Promise<void> {
    const user = this.user()!;
    const { role, data } = await openPhoneVerify(this.modals, {
      isSave: true,
      isVerify: true,
      telephone: user.telephone?.replaceAll('-', ''),
      callingCode: user.calling_code || usualCode,
    });
    if (!data?.updatedUser) return;
    const { telephone, calling_code, telephone_verified_at } = data.updatedUser;
    if (role === 'verify') {
      this.user.set({ ...user, telephone, calling_code, telephone_verified_at });
      await this.userService.saveCurrentUser(data.updatedUser);
    } else if (role === 'save') {
      this.savePhone(telephone ?? '', calling_code ?? '');
    }
  }

  protected logoutUser(): void {
    void this.alertService.confirm('로그아웃 하시겠습니까?', () => void this.signOutService.logout(this.user()!));
  }

  protected appExpireConfirm(): void {
    void this.alertService.prompt(
      '계정을 탈퇴하시겠습니까?',
      ({ name1 }) => {
        // After a failure, which has been shown, the user stays signed in.
        if (name1 === 'delete me')
          void this.acting.run(() => this.signOutService.expire(this.user()!)).catch(() => undefined);
      },
      '탈퇴하시려면 delete me를 입력해 주세요',
      '탈퇴',
      'delete me',
      // It must be typed exactly, and phones would capitalise the first letter.
      'off',
    );
  }

  private getMe(): void {
    this.auth.me().subscribe({ next: (user) => this.user.set(user), error: () => {} });
  }

  private savePhone(typed: string, calling_code: string): void {
    const user = this.user()!;
    const telephone = nationalNumber(typed);
    if (telephone === user.telephone && calling_code === user.calling_code) return;
    const change = { telephone_verified_at: null, calling_code };
    void this.acting
      .run(() => this.userService.updateUserProfile({ id: user.id, telephone: typed, ...change }))
      .then(
        () => this.change({ telephone, ...change }),
        () => undefined,
      );
  }

  private async change(fields: Partial<User>): Promise<void> {
    const user = { ...this.user()!, ...fields };
    this.user.set(user);
    await this.loginEventService.publishCurrentUserChanged(user);
  }
}
