import { DecimalPipe, NgTemplateOutlet } from '@angular/common';
import { ChangeDetectionStrategy, Component, computed, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { NavigationEnd, Router, RouterLink } from '@angular/router';
import { IonButtons } from '@ionic/angular/ion-buttons';
import { IonContent } from '@ionic/angular/ion-content';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonTitle } from '@ionic/angular/ion-title';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import {
  browsersOutline,
  cardOutline,
  chevronForward,
  documentsOutline,
  giftOutline,
  heartOutline,
  locationOutline,
  logoAndroid,
  logoApple,
  logoAppleAppstore,
  logoGooglePlaystore,
  logoWebComponent,
  mailOutline,
  notificationsOutline,
  peopleOutline,
  readerOutline,
  reloadCircleOutline,
  serverOutline,
  settingsOutline,
  storefrontOutline,
  textOutline,
  timerOutline,
  volumeHighOutline,
} from 'ionicons/icons';
import { filter } from 'rxjs';

import { PwaService } from '@/core/device/pwa-service';
import { environment } from '@/core/environment';
import { LoginEventService } from '@/core/events/login-event-service';
import { SoundService } from '@/core/feedback/sound-service';
import { ToastService } from '@/core/feedback/toast-service';
import { Icon } from '@/core/icon';
import { ModalController } from '@/core/overlays/modal-controller';
import { User } from '@/core/records/user';
import { AppStorage } from '@/core/storage/app-storage';
import { Auth } from '@/core/user/auth';
import { UserService } from '@/core/user/user-service';
import { Launcher } from '@/platform/launcher';
import { Shell } from '@/platform/shell';
import { UserNotificationEventService } from '@/realtime/notifications/user-notification-event-service';
import { openSelectLocale } from '@/shared/page/open-select-locale';
import { LevelNamePipe } from '@/shared/text/level-name';

interface Entry {
  text: string;
  path: string;
  icon: string;
  /** Needs an account: visitors are asked to sign in first. */
  isForUsers?: boolean;
  color?: string;
  isForManagers?: boolean;
}

/** The "My info" tab: who is signed in, what they have, and the links to everything else. */
@Component({
  selector: 'app-myinfo',
  imports: [
    DecimalPipe,
    Icon,
    IonButtons,
    IonContent,
    IonHeader,
    IonTitle,
    IonToolbar,
    LevelNamePipe,
    NgTemplateOutlet,
    RouterLink,
    TranslatePipe,
  ],
  templateUrl: './myinfo-tab.html',
  styleUrl: './myinfo-tab.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class MyinfoTab {
  private readonly appStorage = inject(AppStorage);
  private readonly auth = inject(Auth);
  private readonly launcher = inject(Launcher);
  private readonly modals = inject(ModalController);
  private readonly notificationEvents = inject(UserNotificationEventService);
  private readonly pwaService = inject(PwaService);
  private readonly router = inject(Router);
  private readonly shell = inject(Shell);
  private readonly soundService = inject(SoundService);
  private readonly toastService = inject(ToastService);
  private readonly userService = inject(UserService);
  protected readonly language = inject(TranslateService).getCurrentLang();
  protected readonly icons = { chevronForward, notificationsOutline, settingsOutline, textOutline };

  protected readonly user = signal<User | null>(null);
  protected readonly isManager = signal(false);
  private readonly storedVersion = signal('');
  protected readonly version = computed(() => this.appStorage.latestVersion() || this.storedVersion());
  protected readonly installPrompt = this.pwaService.promptEvent;
  protected readonly installText =
    '웹앱을 설치 하시면 따로 앱을 설치하지 않고 각종 배달푸시알림/홈화면앱추가/오프라인모드등 Tovelo를 좀 더 편리하게 이용 할 수 있습니다';
  protected readonly legalText =
    'Tovelo는 통신판매중개자이며 통신판매의 당사자가 아닙니다. 상품, 상품정보, 거래에 관한 의무와 책임은 판매자에게 있습니다';

  protected readonly appIcon = this.ofPlatform(logoApple, logoAndroid, logoWebComponent, browsersOutline);
  protected readonly marketIcon = this.ofPlatform(
    logoAppleAppstore,
    logoGooglePlaystore,
    reloadCircleOutline,
    reloadCircleOutline,
  );

  protected readonly counters = computed(() => {
    const user = this.user();
    return [
      { text: '포인트', value: user?.point ?? 0, path: this.forUser('/my-transactions') },
      {
        text: '바우처/쿠폰',
        value: user?.available_coupon_count ?? 0,
        unread: user?.unread_coupons_count,
        path: '/my-coupons',
      },
      { text: '리뷰', value: user?.comment_count ?? 0, path: this.forUser('/my-reviews') },
    ];
  });

  protected readonly menu = computed(() =>
    this.groups(this.user()).map((group) =>
      group
        .filter(({ isForManagers }) => !isForManagers || this.isManager())
        .map((entry) => (entry.isForUsers ? { ...entry, path: this.forUser(entry.path) } : entry)),
    ),
  );

  constructor() {
    this.router.events
      .pipe(
        filter((event) => event instanceof NavigationEnd && event.urlAfterRedirects.startsWith('/myinfo')),
        takeUntilDestroyed(),
      )
      .subscribe(() => void this.onEnter());
    inject(LoginEventService)
      .getCurrentUserChangedObservable()
      .pipe(takeUntilDestroyed())
      .subscribe(() => void this.showUser());
  }

  /** The path, or the sign-in page for visitors. */
  protected forUser(path: string): string {
    return this.user()?.id ? path : '/session/login';
  }

  /** The role may have changed since the menu was drawn. */
  protected async gotoShopManage(path: string): Promise<void> {
    if (await this.auth.isManager()) await this.router.navigateByUrl(path);
    else await this.toastService.warningMiddleToast('권한이 없습니다');
  }

  protected async selectLocaleModal(): Promise<void> {
    void this.soundService.playSelection();
    const { data } = await openSelectLocale(this.modals);
    if (data?.state === 'changed') setTimeout(() => location.reload(), 1000);
  }

  protected gotoMarket(): void {
    if (this.shell.isNative) void this.launcher.openStore(environment);
    else location.reload();
  }

  protected async showInstallBanner(): Promise<void> {
    const prompt = this.installPrompt();
    if (!prompt) return;
    await prompt.prompt();
    if ((await prompt.userChoice).outcome === 'accepted') this.installPrompt.set(undefined);
  }

  private async onEnter(): Promise<void> {
    await this.showUser();
    this.storedVersion.set((await this.appStorage.getVersion()) ?? '');
    if (this.user()?.id) this.getMyinfo();
  }

  private getMyinfo(): void {
    this.auth.myinfo().subscribe({
      next: ({ unread_count, unread_coupons_count }) => {
        this.notificationEvents.publishUnreadCountResetSubject(unread_count ?? 0);
        this.notificationEvents.publishUnreadCouponsCountResetSubject(unread_coupons_count ?? 0);
      },
      // On failure the stored values stay on the screen.
      error: () => {},
    });
  }

  private async showUser(): Promise<void> {
    const [user, isManager] = await Promise.all([this.userService.getCurrentUser(), this.auth.isManager()]);
    this.user.set(user);
    this.isManager.set(isManager);
  }

  private ofPlatform<T>(ios: T, android: T, device: T, browser: T): T {
    const { isNative, isIos, isAndroid } = this.shell;
    if (!isNative) return browser;
    return isIos ? ios : isAndroid ? android : device;
  }

  private groups(user: User | null): Entry[][] {
    return [
      [
        { text: '공지사항', path: '/notices', icon: volumeHighOutline },
        { text: '이벤트', path: '/promotions', icon: giftOutline },
      ],
      [
        { text: '주소관리', path: '/my-addresses', icon: locationOutline, isForUsers: true },
        { text: '결제정보', path: '/my-payments', icon: cardOutline, isForUsers: true },
        { text: '주문내역', path: '/my-orders', icon: documentsOutline, isForUsers: true },
        { text: '찜한 맛집 메뉴 목록', path: '/likes', icon: heartOutline },
        { text: '최근에 살펴본 메뉴', path: '/lately', icon: timerOutline },
      ],
      [
        { text: '고객센터', path: '/contact', icon: mailOutline },
        { text: '이용약관', path: '/policy/menus', icon: readerOutline },
      ],
      [
        {
          text: user?.has_shop_count ? '내상점관리' : '내상점등록하기',
          path: '/ceo-home',
          icon: storefrontOutline,
          isForUsers: true,
          color: user?.shop_color,
        },
        { text: 'Tovelo 라이더', path: '/worker-home', icon: peopleOutline, isForUsers: true },
        { text: '상점매니저', path: '/shop-manage/manager-home', icon: serverOutline, isForManagers: true },
      ],
    ];
  }
}
