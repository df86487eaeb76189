import { ChangeDetectionStrategy, Component, OnInit, computed, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { FormsModule } from '@angular/forms';
import { ActivatedRoute, Router } from '@angular/router';
import { IonContent } from '@ionic/angular/ion-content';
import { IonSpinner } from '@ionic/angular/ion-spinner';
import { TranslatePipe } from '@ngx-translate/core';
import { cloudOfflineOutline, reloadOutline } from 'ionicons/icons';
import { Subject, of, switchMap, tap } from 'rxjs';

import { openPhoneVerify } from '@/account/profile/open-phone-verify';
import { AlertService } from '@/core/feedback/alert-service';
import { SoundService } from '@/core/feedback/sound-service';
import { ToastService } from '@/core/feedback/toast-service';
import { TimestampToDatePipe } from '@/core/format/timestamp-to-date';
import { Icon } from '@/core/icon';
import { ModalController } from '@/core/overlays/modal-controller';
import { User } from '@/core/records/user';
import { QuestionCheckoutInfo, QuestionService } from '@/core/transactions/question-service';
import { Auth } from '@/core/user/auth';
import { UserService } from '@/core/user/user-service';
import { ConnectService } from '@/realtime/connect-service';
import { ConnectionStatus } from '@/realtime/records';
import { ListState } from '@/shared/lists/list-state';
import { record } from '@/shared/once/record';
import { PageHeader } from '@/shared/page/page-header';
import { SafePipe } from '@/shared/text/safe';

import { questionFault } from './question-fault';
import { QuestionSending } from './question-sending';

const shortText = 100;

/** A question to a shop before anything is ordered. The shop answers in a room of its own. */
@Component({
  selector: 'app-question',
  imports: [
    FormsModule,
    Icon,
    IonContent,
    IonSpinner,
    ListState,
    PageHeader,
    SafePipe,
    TimestampToDatePipe,
    TranslatePipe,
  ],
  providers: [QuestionSending],
  templateUrl: './question-page.html',
  styleUrl: './question-page.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class QuestionPage implements OnInit {
  private readonly alertService = inject(AlertService);
  private readonly auth = inject(Auth);
  private readonly connectService = inject(ConnectService);
  private readonly modals = inject(ModalController);
  private readonly questionSending = inject(QuestionSending);
  private readonly questionService = inject(QuestionService);
  private readonly router = inject(Router);
  private readonly soundService = inject(SoundService);
  private readonly toastService = inject(ToastService);
  private readonly userService = inject(UserService);
  protected readonly icons = { cloudOfflineOutline, reloadOutline };

  protected readonly id = inject(ActivatedRoute).snapshot.paramMap.get('id')!;
  protected readonly shopInfo = record(() => {
    void this.getMe();
    return this.questionService.shopInfoForCheckout(this.id).pipe(tap((info) => this.owner.next(info.owner_id)));
  });
  protected readonly comment = signal('');
  private readonly currentUser = signal<User | undefined>(undefined);

  private readonly owner = new Subject<QuestionCheckoutInfo['owner_id']>();
  /** Undefined until it is known, null when the owner has never been there. */
  protected readonly ownerStatus = signal<ConnectionStatus | null | undefined>(undefined);

  protected readonly showAllDesc = signal(false);
  protected readonly isLong = computed(() => (this.shopInfo.value()?.shop_description ?? '').length > shortText);
  protected readonly description = computed(() => {
    const text = this.shopInfo.value()?.shop_description ?? '';
    return this.isLong() && !this.showAllDesc() ? `${text.slice(0, shortText)}...` : text;
  });
  protected readonly isOffline = computed(() => this.connectService.disconnectRealtime());
  protected readonly loading = computed(() => !this.shopInfo.value() || this.questionSending.sending());

  constructor() {
    this.owner
      .pipe(
        switchMap((id) => (id ? this.connectService.getUserConnectionStatusObservable(id) : of(null))),
        takeUntilDestroyed(),
      )
      .subscribe({ next: (status) => this.ownerStatus.set(status), error: () => this.ownerStatus.set(null) });
  }

  ngOnInit(): void {
    void this.connectService.checkFbStatus(2000);
    void this.shopInfo.refresh();
  }

  protected reload(): void {
    location.reload();
  }

  protected async questionConfirm(): Promise<void> {
    const user = await this.userService.getCurrentUser();
    if (!user) {
      await this.router.navigateByUrl('/session/login');
    } else if (this.valid()) {
      const send = () => void this.questionSending.send(user, this.id, this.comment());
      await this.alertService.confirm('문의 채팅을 시작 하시겠습니까?', send);
    } else {
      void this.soundService.playError();
    }
  }

  private valid(): boolean {
    const fault = questionFault(this.isOffline(), this.comment(), this.currentUser());
    if (fault === 'offline') void this.toastService.networkToast();
    if (fault === 'no-text') void this.toastService.warningMiddleToast('문의 내용을 입력해주세요');
    if (fault === 'unverified-number') {
      void this.toastService.warningMiddleToast('전화번호 인증이 필요합니다');
      void this.presentPhoneVerifyModal();
    }
    return !fault;
  }

  private async getMe(): Promise<void> {
    this.currentUser.set((await this.userService.getCurrentUser()) ?? undefined);
    this.auth.me().subscribe({ next: (user) => this.currentUser.set(user), error: () => {} });
  }

  private async presentPhoneVerifyModal(): Promise<void> {
    const { telephone, calling_code: callingCode } = this.currentUser() ?? {};
    const number = { telephone: telephone ?? '', callingCode };
    const { data, role } = await openPhoneVerify(this.modals, { isSave: false, isVerify: true, ...number });
    if (role !== 'verify' || !data) return;
    const { telephone: verified, calling_code, telephone_verified_at } = data.updatedUser;
    this.currentUser.update((user) => ({ ...user!, telephone: verified, calling_code, telephone_verified_at }));
    await this.userService.saveCurrentUser(data.updatedUser);
  }
}
