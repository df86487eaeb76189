import { ChangeDetectionStrategy, Component, DOCUMENT, OnInit, computed, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { NavigationEnd, Router } from '@angular/router';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonSpinner } from '@ionic/angular/ion-spinner';
import { IonToggle } from '@ionic/angular/ion-toggle';
import { TranslatePipe } from '@ngx-translate/core';
import { addIcons } from 'ionicons';
import { chevronForward, informationCircleOutline } from 'ionicons/icons';
import { filter, finalize } from 'rxjs';

import { AlertService } from '@/core/feedback/alert-service';
import { SoundService } from '@/core/feedback/sound-service';
import { ToastService } from '@/core/feedback/toast-service';
import { ServiceArea } from '@/core/records/service-area';
import { MySettings, User } from '@/core/records/user';
import { AppStorage } from '@/core/storage/app-storage';
import { ChatStorage } from '@/core/storage/chat-storage';
import { FontTheme, ProductListType, SettingStorage } from '@/core/storage/setting-storage';
import { OrderService } from '@/core/transactions/order-service';
import { Auth } from '@/core/user/auth';
import { UserService } from '@/core/user/user-service';
import { ServiceAreaService } from '@/location/service-area-service';
import { Shell } from '@/platform/shell';
import { NotificationService } from '@/realtime/notification-service';
import { PageHeader } from '@/shared/lists/page-header';
import { PopoverService } from '@/shared/popovers/popover-service';
import { FileuploadNativeService } from '@/shared/upload/fileupload-native-service';
import { RecentViewStorageService } from '@/shop/recent-view-storage-service';
import { ViewService } from '@/shop/view-service';

/** Before anything is loaded. */
const usual: MySettings = {
  is_push: true,
  is_notice: true,
  is_promotion: true,
  toggle_is_order_voice: true,
  is_silence: false,
  is_manager_noti: false,
  is_coupon: true,
};

/** What this device remembers by itself. */
interface LocalSettings {
  foreSound: boolean;
  chatSound: boolean;
  reviewResent: boolean;
  productListType: ProductListType;
  appSound: boolean;
  timezone: string;
  fontTheme: FontTheme;
  isTest: boolean;
}

@Component({
  selector: 'app-setting',
  imports: [IonContent, IonIcon, IonSpinner, IonToggle, PageHeader, TranslatePipe],
  templateUrl: './setting-page.html',
  styleUrl: './setting-page.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SettingPage implements OnInit {
  private readonly alertService = inject(AlertService);
  private readonly appStorage = inject(AppStorage);
  private readonly auth = inject(Auth);
  private readonly body = inject(DOCUMENT).body;
  private readonly chatStorage = inject(ChatStorage);
  private readonly fileuploadNativeService = inject(FileuploadNativeService);
  private readonly notificationService = inject(NotificationService);
  private readonly orderService = inject(OrderService);
  private readonly popoverService = inject(PopoverService);
  private readonly recentViews = inject(RecentViewStorageService);
  private readonly router = inject(Router);
  private readonly serviceAreaService = inject(ServiceAreaService);
  private readonly settingStorage = inject(SettingStorage);
  private readonly soundService = inject(SoundService);
  private readonly toastService = inject(ToastService);
  private readonly userService = inject(UserService);
  private readonly viewService = inject(ViewService);
  protected readonly isNative = inject(Shell).isNative;

  protected readonly user = signal<User | null>(null);
  protected readonly isManager = signal(false);
  protected readonly hasPushToken = signal(false);
  protected readonly settings = signal(usual);
  protected readonly local = signal<LocalSettings | undefined>(undefined);
  protected readonly areas = signal<ServiceArea[]>([]);
  protected readonly loading = signal(false);
  protected readonly isAlerted = computed(() => !!this.user() && this.settings().is_push);

  protected readonly foreSoundHint =
    '이 기능을 키면 앱을 열어보고 있을 때도 알림 벨 소리가 울립니다. 벨 소리가 울릴 때 듣고 계신 음악이 멈출 수 있습니다';
  protected readonly chatSoundHint = '현재 보고 계신 채팅창에서도 벨 소리가 울립니다';
  protected readonly listTypes: { value: ProductListType; text: string }[] = [
    { value: null, text: '기본' },
    { value: 'grid', text: '그리드' },
    { value: 'list', text: '리스트' },
  ];
  protected readonly fontThemes: { value: FontTheme; text: string }[] = [
    { value: 'normal', text: '보통' },
    { value: 'large', text: '크게' },
  ];

  protected readonly notifications = computed(() => {
    const all: { field: keyof MySettings; text: string; enabled: boolean }[] = [
      { field: 'is_push', text: '푸시알림', enabled: !!this.user() && this.hasPushToken() },
      { field: 'is_notice', text: '공지사항', enabled: this.isAlerted() },
      { field: 'is_promotion', text: '이벤트', enabled: this.isAlerted() },
      { field: 'toggle_is_order_voice', text: '주문음성알림', enabled: this.isAlerted() },
      { field: 'is_silence', text: '무음알림', enabled: this.isAlerted() },
    ];
    return all;
  });

  /** The stored zone may belong to no area of the service. */
  protected readonly hasOwnZone = computed(() => {
    const zone = this.local()?.timezone;
    return !!zone && !this.areas().some(({ timezone }) => timezone === zone);
  });

  constructor() {
    addIcons({ chevronForward, informationCircleOutline });
    this.router.events
      .pipe(
        filter((event) => event instanceof NavigationEnd && event.urlAfterRedirects.split('?')[0] === '/setting'),
        takeUntilDestroyed(),
      )
      .subscribe(() => void this.enter());
  }

  async ngOnInit(): Promise<void> {
    this.serviceAreaService.parentServiceAreas({ depth: '0' }).subscribe({
      next: (areas) => this.areas.set(areas.filter(({ timezone }) => timezone)),
      error: () => {},
    });
    void this.auth.isManager().then((isManager) => this.isManager.set(isManager));
    await this.readLocal();
    const [user, cached] = [await this.userService.getCurrentUser(), await this.settingStorage.getMySettingsCache()];
    if (user && cached && !this.loading()) this.settings.set({ ...usual, ...cached });
  }

  protected change(field: keyof MySettings, value: boolean): void {
    const settings = { ...this.settings(), [field]: value };
    this.settings.set(settings);
    this.userService.updateMySettings(settings).subscribe({
      next: () => void this.settingStorage.setMySettingsCache(settings),
      error: () => {
        void this.toastService.dangerTopToast('정보 변경에 실패 하였습니다. 잠시후 다시 시도 부탁드립니다');
        this.load();
      },
    });
  }

  protected async changeForeSound(isOn: boolean): Promise<void> {
    this.setLocal({ foreSound: isOn });
    await this.settingStorage.saveDisabledForeSound(!isOn);
    if (isOn) await this.soundService.init();
  }

  protected changeChatSound(isOn: boolean): void {
    this.setLocal({ chatSound: isOn });
    void this.settingStorage.saveIsChatSound(isOn);
  }

  protected changeReviewResent(isOn: boolean): void {
    this.setLocal({ reviewResent: isOn });
    void this.settingStorage.saveIsReviewResent(isOn);
  }

  protected changeAppSound(isOn: boolean): void {
    this.setLocal({ appSound: isOn });
    void this.settingStorage.saveDisabledAppSound(!isOn);
  }

  protected changeTest(isOn: boolean): void {
    this.setLocal({ isTest: isOn });
    void this.settingStorage.saveIsTest(isOn);
  }

  protected changeProductListType(value: string): void {
    const productListType = (value || null) as ProductListType;
    this.setLocal({ productListType });
    void this.settingStorage.saveProductListType(productListType);
  }

  protected changeTimezone(timezone: string): void {
    if (!timezone) return;
    this.setLocal({ timezone });
    void this.settingStorage.saveTimezone(timezone);
  }

  protected changeFontTheme(value: string): void {
    const fontTheme = value as FontTheme;
    this.setLocal({ fontTheme });
    void this.settingStorage.setFontTheme(fontTheme);
    this.body.setAttribute('font-theme', fontTheme);
  }

  protected openHint(event: Event, key: string): void {
    void this.popoverService.openHintPopover(event, key);
  }

  protected openDevices(): void {
    void this.router.navigateByUrl(this.user() ? '/setting/devices' : '/session/login');
  }

  protected confirmClear(): void {
    void this.alertService.confirm('캐쉬를 삭제하시겠습니까?', () => void this.clearCache());
  }

  private async clearCache(): Promise<void> {
    if (this.isNative) void this.fileuploadNativeService.clearImageDataFiles();
    await this.viewService.clear();
    await this.orderService.clear();
    await this.chatStorage.clear();
    await this.appStorage.removeRequestReview();
    await this.settingStorage.removeTimezone();
    await this.settingStorage.removeIsTest();
    await this.readLocal();
    await this.recentViews.clearAllShopRecentView();
    await this.recentViews.clearAllProducts();
    await this.toastService.warningMiddleToast('삭제되었습니다');
  }

  private async enter(): Promise<void> {
    this.user.set(await this.userService.getCurrentUser());
    this.hasPushToken.set(!!(await this.notificationService.getCachedPushToken()));
    if (this.user()) this.load();
  }

  private load(): void {
    this.loading.set(true);
    this.userService
      .getMySettings()
      .pipe(finalize(() => this.loading.set(false)))
      .subscribe({
        next: (settings) => {
          this.settings.set(settings);
          void this.settingStorage.setMySettingsCache(settings);
        },
        error: () => {},
      });
  }

  private setLocal(change: Partial<LocalSettings>): void {
    this.local.update((local) => local && { ...local, ...change });
  }

  private async readLocal(): Promise<void> {
    const storage = this.settingStorage;
    this.local.set({
      foreSound: !(await storage.getDisabledForeSound()),
      chatSound: await storage.getIsChatSound(),
      reviewResent: await storage.getIsReviewResent(),
      productListType: await storage.getProductListType(),
      appSound: !(await storage.getDisabledAppSound()),
      timezone: await storage.getTimezone(),
      fontTheme: await storage.getFontTheme(),
      isTest: await storage.getIsTest(),
    });
  }
}
