import { ChangeDetectionStrategy, Component, DOCUMENT, OnInit, computed, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { NavigationEnd, Router } from '@angular/router';
import { IonContent } from '@ionic/angular/ion-content';
import { IonSpinner } from '@ionic/angular/ion-spinner';
import { IonToggle } from '@ionic/angular/ion-toggle';
import { TranslatePipe } from '@ngx-translate/core';
import { chevronForward, informationCircleOutline } from 'ionicons/icons';
import { filter, lastValueFrom, map, switchMap, tap } from 'rxjs';

import { UnsavedWork } from '@/core/device/unsaved-work';
import { AlertService } from '@/core/feedback/alert-service';
import { Failures } from '@/core/feedback/failures';
import { SoundService } from '@/core/feedback/sound-service';
import { ToastService } from '@/core/feedback/toast-service';
import { Icon } from '@/core/icon';
import { RecentViewStorageService } from '@/core/market/recent-view-storage-service';
import { ViewService } from '@/core/market/view-service';
import { sameId } from '@/core/records/same-id';
import { ServiceArea } from '@/core/records/service-area';
import { MySettings, User } from '@/core/records/user';
import { AppStorage } from '@/core/storage/app-storage';
import { ChatStorage } from '@/core/storage/chat-storage';
import { inTurn } from '@/core/storage/in-turn';
import { FontTheme, ProductListType, SettingStorage } from '@/core/storage/setting-storage';
import { OrderService } from '@/core/transactions/order-service';
import { Auth } from '@/core/user/auth';
import { UserService } from '@/core/user/user-service';
import { ServiceAreaService } from '@/location/service-area-service';
import { Shell } from '@/platform/shell';
import { NotificationService } from '@/realtime/notifications/notification-service';
import { record } from '@/shared/once/record';
import { PageHeader } from '@/shared/page/page-header';
import { PopoverService } from '@/shared/popovers/popover-service';
import { FileuploadNativeService } from '@/shared/upload/fileupload-native-service';

/** Shown until the settings are loaded. */
const usual: MySettings = {
  is_push: true,
  is_notice: true,
  is_promotion: true,
  toggle_is_order_voice: true,
  is_silence: false,
  is_manager_noti: false,
  is_coupon: true,
};

/** Settings that are stored on this device alone. */
interface LocalSettings {
  foreSound: boolean;
  chatSound: boolean;
  reviewResent: boolean;
  productListType: ProductListType;
  haptics: boolean;
  timezone: string;
  fontTheme: FontTheme;
  isTest: boolean;
}

/** One row: a switch, a choice, or a way to something else. */
interface Entry {
  text: string;
  disabled?: boolean;
  hint?: string;
  isOn?: boolean;
  toggle?: (isOn: boolean) => void;
  options?: { value: string; text: string }[];
  value?: string;
  choose?: (value: string) => void;
  open?: () => void;
  leadsOn?: boolean;
}

const foreSoundHint =
  '이 기능을 키면 앱을 열어보고 있을 때도 알림 벨 소리가 울립니다. 벨 소리가 울릴 때 듣고 계신 음악이 멈출 수 있습니다';
const chatSoundHint = '현재 보고 계신 채팅창에서도 벨 소리가 울립니다';

const listTypes = [
  { value: '', text: '기본|값' },
  { value: 'grid', text: '그리드' },
  { value: 'list', text: '리스트' },
];
const fontThemes = [
  { value: 'normal', text: '보통' },
  { value: 'large', text: '크게' },
];

/** Devices may call a zone by the name that it had before. */
const formerZones: Record<string, string> = {
  'Asia/Saigon': 'Asia/Ho_Chi_Minh',
  'Asia/Rangoon': 'Asia/Yangon',
  'Asia/Chongqing': 'Asia/Shanghai',
  'Asia/Calcutta': 'Asia/Kolkata',
  'Asia/Katmandu': 'Asia/Kathmandu',
  'Asia/Ujung_Pandang': 'Asia/Makassar',
};
const zoneName = (zone: string) => formerZones[zone] ?? zone;

@Component({
  selector: 'app-setting',
  imports: [Icon, IonContent, IonSpinner, IonToggle, PageHeader, TranslatePipe],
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
  private readonly failures = inject(Failures);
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
  private readonly unsaved = inject(UnsavedWork);
  private readonly userService = inject(UserService);
  private readonly viewService = inject(ViewService);
  protected readonly isNative = inject(Shell).isNative;
  protected readonly icons = { chevronForward, informationCircleOutline };

  protected readonly user = signal<User | null>(null);
  protected readonly isManager = signal(false);
  protected readonly hasPushToken = signal(false);
  protected readonly settings = record(() => this.userService.getMySettings().pipe(tap((all) => this.remember(all))));
  private readonly inTurn = inTurn();
  /** What was switched here and isn't saved yet: it shows whatever the backend answers meanwhile. */
  private readonly switched = signal<Partial<MySettings>[]>([]);
  protected readonly local = signal<LocalSettings | undefined>(undefined);
  protected readonly areas = signal<ServiceArea[]>([]);

  protected readonly groups = computed<Entry[][]>(() => {
    const [local, user, isManager] = [this.local(), !!this.user(), this.isManager()];
    if (!local) return [];
    const settings = Object.assign({ ...(this.settings.value() ?? usual) }, ...this.switched()) as MySettings;
    const isAlerted = user && settings.is_push;
    const kept = (field: keyof MySettings, text: string, isOpen = isAlerted): Entry => ({
      text,
      disabled: !isOpen,
      isOn: settings[field],
      toggle: (isOn) => this.change(field, isOn),
    });
    return [
      [
        kept('is_push', '푸시알림', user && this.hasPushToken()),
        kept('is_notice', '공지사항'),
        kept('is_promotion', '이벤트'),
        kept('toggle_is_order_voice', '주문음성알림'),
        kept('is_silence', '무음알림'),
        {
          text: '앱 사용 중 알림 소리',
          hint: foreSoundHint,
          disabled: !isAlerted,
          isOn: local.foreSound,
          toggle: (isOn) => void this.changeForeSound(isOn),
        },
        {
          text: '현재 채팅창 알림',
          hint: chatSoundHint,
          disabled: !isAlerted,
          isOn: local.chatSound,
          toggle: (chatSound) => this.setLocal({ chatSound }, this.settingStorage.saveIsChatSound(chatSound)),
        },
        ...(isManager ? [kept('is_manager_noti', '매니저알림')] : []),
      ],
      [
        {
          text: '리뷰최신순',
          isOn: local.reviewResent,
          toggle: (reviewResent) =>
            this.setLocal({ reviewResent }, this.settingStorage.saveIsReviewResent(reviewResent)),
        },
        {
          text: '상품 리스트 타입',
          options: listTypes,
          value: local.productListType ?? '',
          choose: (value) => this.changeProductListType((value || null) as ProductListType),
        },
      ],
      [
        kept('is_coupon', '바우처받기', user),
        ...(this.isNative
          ? [
              {
                text: '햅틱',
                isOn: local.haptics,
                toggle: (haptics: boolean) =>
                  this.setLocal({ haptics }, this.settingStorage.saveDisabledAppSound(!haptics)),
              },
            ]
          : []),
      ],
      [{ text: '내장비관리', disabled: !user, open: () => this.openDevices(), leadsOn: true }],
      [
        {
          text: '시간대',
          options: this.zones(),
          value: local.timezone,
          choose: (timezone) => timezone && this.setLocal({ timezone }, this.settingStorage.saveTimezone(timezone)),
        },
        {
          text: '글자크기',
          options: fontThemes,
          value: local.fontTheme,
          choose: (value) => this.changeFontTheme(value as FontTheme),
        },
        { text: '캐쉬제거', open: () => this.confirmClear() },
        ...(isManager
          ? [
              {
                text: '테스트',
                isOn: local.isTest,
                toggle: (isTest: boolean) => this.setLocal({ isTest }, this.settingStorage.saveIsTest(isTest)),
              },
            ]
          : []),
      ],
    ];
  });

  /** The stored zone may belong to no area of the service. */
  private readonly zones = computed(() => {
    const own = this.local()?.timezone ?? '';
    const zones = this.areas().map(({ timezone, name }) => ({
      value: zoneName(timezone!) === zoneName(own) ? own : timezone!,
      text: name,
    }));
    return zones.some(({ value }) => value === own) ? zones : [{ value: own, text: own }, ...zones];
  });

  constructor() {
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
    if (user && cached && !this.settings.value()) this.settings.set(cached);
  }

  /** The backend takes only the whole record: it is read again just before, to keep other changes. */
  private change(field: keyof MySettings, value: boolean): void {
    const user = this.user()?.id;
    const change = { [field]: value };
    this.switched.update((all) => [...all, change]);
    const save = this.userService.getMySettings().pipe(
      map((all) => ({ ...all, ...change })),
      switchMap((all) => this.userService.updateMySettings(all).pipe(map(() => all))),
      tap((all) => {
        this.remember(all);
        this.settings.set(all);
      }),
    );
    // Keeps an app update from reloading the page before this is saved.
    const endWork = this.unsaved.hold(() => true);
    this.inTurn(async () => {
      // Somebody else may be signed in by now.
      if (sameId((await this.userService.getCurrentUser())?.id, user))
        await lastValueFrom(save, { defaultValue: null });
    })
      .catch((reason: unknown) => {
        this.failures.tell(reason, { words: '정보 변경에 실패 하였습니다. 잠시후 다시 시도 부탁드립니다' });
        void this.load();
      })
      .finally(() => {
        this.switched.update((all) => all.filter((one) => one !== change));
        endWork();
      });
  }

  /** Waits for the changes that are being saved. */
  private load = () => this.inTurn(() => this.settings.refresh());

  private remember(settings: MySettings): void {
    void this.settingStorage.setMySettingsCache(settings);
  }

  private async changeForeSound(isOn: boolean): Promise<void> {
    await this.setLocal({ foreSound: isOn }, this.settingStorage.saveDisabledForeSound(!isOn));
    if (isOn) await this.soundService.init();
  }

  private changeProductListType(productListType: ProductListType): void {
    void this.setLocal({ productListType }, this.settingStorage.saveProductListType(productListType));
  }

  private changeFontTheme(fontTheme: FontTheme): void {
    void this.setLocal({ fontTheme }, this.settingStorage.setFontTheme(fontTheme));
    this.body.setAttribute('font-theme', fontTheme);
  }

  protected openHint(event: Event, key: string): void {
    void this.popoverService.openHintPopover(event, key);
  }

  private openDevices(): void {
    void this.router.navigateByUrl(this.user() ? '/setting/devices' : '/session/login');
  }

  private confirmClear(): void {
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
    if (this.user()) await this.load();
  }

  private setLocal(change: Partial<LocalSettings>, stored: Promise<unknown>): Promise<unknown> {
    this.local.update((local) => local && { ...local, ...change });
    return stored;
  }

  private async readLocal(): Promise<void> {
    const storage = this.settingStorage;
    this.local.set({
      foreSound: !(await storage.getDisabledForeSound()),
      chatSound: await storage.getIsChatSound(),
      reviewResent: await storage.getIsReviewResent(),
      productListType: await storage.getProductListType(),
      haptics: !(await storage.getDisabledAppSound()),
      timezone: await storage.getTimezone(),
      fontTheme: await storage.getFontTheme(),
      isTest: await storage.getIsTest(),
    });
  }
}
