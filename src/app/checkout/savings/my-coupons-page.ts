import { ChangeDetectionStrategy, Component, OnInit, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { FormsModule } from '@angular/forms';
import { ActivatedRoute, Router, RouterLink } from '@angular/router';
import { IonContent } from '@ionic/angular/ion-content';
import { IonRefresher } from '@ionic/angular/ion-refresher';
import { IonRefresherContent } from '@ionic/angular/ion-refresher-content';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { qrCodeOutline } from 'ionicons/icons';
import { from, of, switchMap, tap } from 'rxjs';

import { AppsFlyerService } from '@/core/device/apps-flyer-service';
import { AppsFlyerEventService } from '@/core/events/apps-flyer-event-service';
import { ToastService } from '@/core/feedback/toast-service';
import { MycurrencyPipe } from '@/core/format/mycurrency';
import { Icon } from '@/core/icon';
import { UserService } from '@/core/user/user-service';
import { Shell } from '@/platform/shell';
import { UserNotificationEventService } from '@/realtime/notifications/user-notification-event-service';
import { ListState } from '@/shared/lists/list-state';
import { MoreRows } from '@/shared/lists/more-rows';
import { busy } from '@/shared/once/busy';
import { pagedList } from '@/shared/once/paged-list';
import { pullToRefresh } from '@/shared/once/pull';
import { BarcodeService } from '@/shared/outside/barcode-service';
import { PageHeader } from '@/shared/page/page-header';
import { DateToDayPipe } from '@/shared/text/date-to-day';

import { codeIn, codeOfLink } from './coupon-code';
import { CouponService } from './coupon-service';

/** The customer's vouchers, and a field for the code of another. */
@Component({
  selector: 'app-my-coupons',
  imports: [
    DateToDayPipe,
    FormsModule,
    Icon,
    IonContent,
    IonRefresher,
    IonRefresherContent,
    ListState,
    MoreRows,
    MycurrencyPipe,
    PageHeader,
    RouterLink,
    TranslatePipe,
  ],
  templateUrl: './my-coupons-page.html',
  styleUrl: './my-coupons-page.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class MyCouponsPage implements OnInit {
  private readonly appsFlyerEventService = inject(AppsFlyerEventService);
  private readonly appsFlyerService = inject(AppsFlyerService);
  private readonly barcodeService = inject(BarcodeService);
  private readonly couponService = inject(CouponService);
  private readonly events = inject(UserNotificationEventService);
  private readonly params = inject(ActivatedRoute).snapshot.queryParams;
  private readonly router = inject(Router);
  private readonly toastService = inject(ToastService);
  private readonly userService = inject(UserService);
  protected readonly icon = qrCodeOutline;

  protected readonly isNative = inject(Shell).isNative;
  protected readonly isKorean = inject(TranslateService).getCurrentLang() === 'ko';
  protected readonly couponCode = signal('');
  protected readonly adding = busy({ overlay: true, creates: true });
  protected readonly list = pagedList((page) =>
    from(this.userService.getCurrentUser()).pipe(
      // Visitors have no vouchers, but may stay: a code from a link must still be here after the sign-in.
      switchMap((user) => (user?.id ? this.userService.getMyCoupons({ page }) : of({ data: [], total: 0 }))),
      // Opening the list clears the badge for new ones.
      tap(() => page === 1 && this.events.publishUnreadCouponsCountClearSubject()),
    ),
  );
  protected readonly pull = pullToRefresh((event) => this.list.refresh(event));
  private campaign = this.appsFlyerService.campaign;
  private mediaSource = this.appsFlyerService.mediaSource;

  constructor() {
    this.appsFlyerEventService
      .getInitSdkObservable()
      .pipe(takeUntilDestroyed())
      .subscribe(({ is_first_launch, campaign = '', media_source = '' }) => {
        const code = codeOfLink(this.appsFlyerService.deepLinkSub2, is_first_launch);
        if (!code) return;
        this.couponCode.set(code);
        this.campaign = campaign;
        this.mediaSource = media_source;
      });
  }

  async ngOnInit(): Promise<void> {
    const code = this.params['code'] as string | undefined;
    if (code) {
      this.couponCode.set(code);
      await this.addCouponByCode(code);
    } else await this.isSignedIn();
  }

  ionViewWillEnter(): void {
    void this.list.refresh();
  }

  protected async addCouponByCode(code: string): Promise<void> {
    if (!(await this.isSignedIn())) return;
    if (!code) {
      void this.toastService.warningMiddleToast('바우처/쿠폰 코드를 입력해주세요');
      return;
    }
    const origin = { campaign: this.campaign, media_source: this.mediaSource };
    try {
      await this.adding.run(() => this.couponService.addCouponByCode(code, origin));
    } catch {
      // The backend has said why; the code can be corrected.
      return;
    }
    void this.toastService.successTopToast('바우처/쿠폰이 등록되었습니다');
    this.couponCode.set('');
    void this.appsFlyerService.logEvent('coupon');
    await this.list.refresh();
  }

  protected async scanBarcode(): Promise<void> {
    if (!(await this.isSignedIn())) return;
    const { text, cancelled } = await this.barcodeService.scanBarcode();
    if (cancelled || !text) return;
    this.couponCode.set(codeIn(text));
    await this.addCouponByCode(this.couponCode());
  }

  private async isSignedIn(): Promise<boolean> {
    if ((await this.userService.getCurrentUser())?.id) return true;
    void this.toastService.warningTopToast('로그인이 필요한 서비스입니다');
    await this.router.navigateByUrl('/session/login');
    return false;
  }
}
