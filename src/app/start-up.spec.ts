import { TestBed } from '@angular/core/testing';
import { Router } from '@angular/router';
import { EMPTY, NEVER, Subject, map, of, timer } from 'rxjs';

import { Outbox } from '@/chat/outbox';
import { AfterPlacing } from '@/checkout/placing/after-placing';
import { GaService } from '@/core/analytics/ga-service';
import { AppCheckService } from '@/core/device/app-check-service';
import { AppInfoService } from '@/core/device/app-info-service';
import { AppsFlyerService } from '@/core/device/apps-flyer-service';
import { BackbuttonService } from '@/core/device/backbutton-service';
import { IdfaService } from '@/core/device/idfa-service';
import { PermissionService } from '@/core/device/permission-service';
import { PwaService } from '@/core/device/pwa-service';
import { LocationEventService } from '@/core/events/location-event-service';
import { LoginEventService } from '@/core/events/login-event-service';
import { AlertService } from '@/core/feedback/alert-service';
import { LoadingService } from '@/core/feedback/loading-service';
import { ToastService } from '@/core/feedback/toast-service';
import { MetaData } from '@/core/language/meta-data';
import { HomeService } from '@/core/market/home-service';
import { ModalController } from '@/core/overlays/modal-controller';
import { UserService } from '@/core/user/user-service';
import { FirstPlace } from '@/location/first-place';
import { LocationService } from '@/location/location-service';
import { InstalledApp } from '@/platform/installed-app';
import { KeyValueStore, MemoryStore } from '@/platform/key-value-store';
import { ShellFrame } from '@/platform/shell-frame';
import { ChatSyncService } from '@/realtime/chat-sync-service';
import { ConnectService } from '@/realtime/connect-service';
import { DeviceService } from '@/realtime/device-service';
import { FirebaseAuthService } from '@/realtime/firebase-auth-service';
import { NotificationService } from '@/realtime/notifications/notification-service';
import { FirebaseMessagingService } from '@/realtime/notifications/push/firebase-messaging-service';
import { PushService } from '@/realtime/notifications/push/push-service';
import { OrderSyncService } from '@/realtime/order-sync-service';
import { OrderAnnouncer } from '@/realtime/order-announcer';

import { provideShell } from '../testing/fake-shell';
import { provideTextsIn } from '../testing/texts';
import { StartUp } from './start-up';
import { StartUpVersions } from './start-up-versions';

const home = { lat: 16.06, lng: 108.24, short_address: 'An Thuong 4' };

/** A device and everything that the start reaches. What happens is noted with its second. */
describe('the start of the app', () => {
  let happened: string[];
  let began: number;
  let device: {
    push: boolean;
    locationOn: boolean;
    locationAllowed: boolean;
    status: string;
    version: string | null;
    newest?: string;
    isAlive: boolean;
  };
  let resume: Subject<void>;
  let dismissed: (result: { role: string; data?: object }) => void;

  const note = (what: string) => happened.push(`${Math.round((Date.now() - began) / 1000)} ${what}`);
  const noted =
    <T>(what: string, answer?: T) =>
    () => {
      note(what);
      return Promise.resolve(answer);
    };
  const quiet = () => Promise.resolve();

  function start(where: Parameters<typeof provideShell>[0]): StartUp {
    const fake = (provide: unknown, useValue: object) => ({ provide, useValue });
    TestBed.configureTestingModule({
      providers: [
        provideTextsIn('en'),
        provideShell(where, resume),
        { provide: KeyValueStore, useClass: MemoryStore },
        fake(Router, { events: EMPTY, url: '/' }),
        fake(InstalledApp, { version: () => Promise.resolve(device.version), openStorePage: quiet }),
        fake(ShellFrame, { darkTextOn: quiet, hideSplash: quiet }),
        fake(GaService, { startTracking: quiet }),
        fake(MetaData, { updateAll: quiet }),
        fake(HomeService, { initServiceArea: quiet }),
        fake(ToastService, { prepare: quiet }),
        fake(AppInfoService, { getAppInfo: () => of({ version: device.newest }) }),
        fake(BackbuttonService, { addEvent: quiet }),
        fake(IdfaService, { init: quiet }),
        fake(AppsFlyerService, {
          defaultDeeplinks: quiet,
          init: (isFirst: boolean) => noted(`links, first launch ${isFirst}`)(),
        }),
        fake(PermissionService, {
          isRemoteNotificationsEnabled: () => Promise.resolve(device.push),
          isLocationEnabled: () => Promise.resolve(device.locationOn),
          isLocationAvailable: () => Promise.resolve(device.locationOn && device.locationAllowed),
          getLocationAuthorizationStatus: () => Promise.resolve(device.status),
          requestLocationAuthorization: noted('ask for the location'),
          switchToSettings: quiet,
          switchToLocationSettings: quiet,
        }),
        fake(AlertService, {
          confirm: (header: string, yes: () => void) => {
            yes();
            return noted(`alert ${header}`)();
          },
          offer: (header: string, yes: () => void) => {
            void noted(`offer ${header}`)();
            yes();
          },
          confirmOk: (header: string) => noted(`note ${header}`)(),
        }),
        fake(LoadingService, { presentLoading: (text: string) => noted(text)() }),
        fake(ModalController, {
          create: () =>
            Promise.resolve({
              onDidDismiss: () => new Promise((resolve) => (dismissed = resolve)),
              present: noted('permission modal'),
            }),
        }),
        fake(LocationService, { getPositionAndAddress: () => timer(1000).pipe(map(() => home)) }),
        fake(PushService, { init: noted('push'), clearBadge: noted('badge') }),
        fake(ConnectService, {
          init: quiet,
          checkFbStatus: noted('probe', device.isAlive),
          setOnline: (id: number) => noted(`${id} online`)(),
          setOffline: (id: number) => noted(`${id} offline`)(),
          addOfflineStatus: quiet,
        }),
        fake(FirebaseMessagingService, { init: quiet }),
        fake(PwaService, { init: quiet }),
        fake(FirebaseAuthService, { init: quiet, signInAgain: noted('realtime sign-in') }),
        fake(OrderSyncService, { init: quiet }),
        fake(OrderAnnouncer, { init: quiet }),
        fake(AfterPlacing, { init: quiet }),
        fake(Outbox, { init: quiet }),
        fake(ChatSyncService, { init: quiet }),
        fake(NotificationService, { getCachedPushToken: () => Promise.resolve(null) }),
        fake(DeviceService, {
          getDeviceInfo: () => Promise.resolve({}),
          saveDeviceWithPushToken: () => (note('device record'), of({})),
        }),
      ],
    });
    const startUp = TestBed.inject(StartUp);
    TestBed.inject(StartUpVersions).reload = () => void note('reload');
    began = Date.now();
    return startUp;
  }

  /** Lets time pass, and lets each step of it load what it needs. */
  async function wait(seconds: number): Promise<void> {
    for (let i = 0; i <= seconds * 10; i++) {
      await vi.dynamicImportSettled();
      await vi.advanceTimersByTimeAsync(i ? 100 : 0);
    }
  }

  beforeEach(() => {
    vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'setInterval', 'clearInterval', 'Date'] });
    // The document outlives these tests, and so would its listeners.
    vi.spyOn(document, 'addEventListener').mockReturnValue();
    happened = [];
    resume = new Subject();
    device = {
      push: true,
      locationOn: true,
      locationAllowed: true,
      status: 'DENIED_ALWAYS',
      version: '1.2.0',
      isAlive: true,
    };
  });
  afterEach(() => {
    vi.useRealTimers();
    vi.restoreAllMocks();
  });

  const settings = 'alert 알림 설정을 위해 설정 페이지로 이동하시겠습니까?';
  const locationSettings = 'alert 기기의 위치 서비스가 꺼져 있습니다. 위치 설정 화면으로 이동하시겠습니까?';
  const locationPermission = 'alert 내 주변 정보 확인을 위해 위치 권한이 필요합니다. 설정으로 이동하시겠습니까?';

  it.each<[string, 'ios' | 'android', { first?: boolean; place?: boolean } & Partial<typeof device>, string[]]>([
    ['asks for nothing at a first launch where all is allowed', 'android', { first: true }, ['0 push']],
    [
      'explains at a first launch why it needs push messages',
      'ios',
      { first: true, push: false },
      ['1 permission modal'],
    ],
    [
      'explains at a first launch why it needs the location',
      'android',
      { first: true, locationAllowed: false },
      ['1 permission modal'],
    ],
    ['asks for nothing later when all is allowed', 'android', { place: true }, ['0 push', '1 badge']],
    [
      'offers the settings when push messages are off',
      'ios',
      { place: true, push: false },
      ['0 push', '1 badge', `1 ${settings}`],
    ],
    [
      'offers the settings when the location service is off',
      'android',
      { locationOn: false },
      ['0 push', '1 badge', `2 ${locationSettings}`],
    ],
    [
      'only says on iOS that the location service is off',
      'ios',
      { locationOn: false },
      ['0 push', '1 badge', '2 note 기기의 위치 서비스가 꺼져 있습니다'],
    ],
    [
      'asks for the location if it never has',
      'ios',
      { locationAllowed: false, status: 'not_requested' },
      ['0 push', '1 badge', '2 ask for the location'],
    ],
    [
      'offers the settings when the location was denied',
      'android',
      { locationAllowed: false },
      ['0 push', '1 badge', `2 ${locationPermission}`],
    ],
  ])('%s', async (_name, where, { first = false, place = false, ...state }, expected) => {
    Object.assign(device, state);
    const startUp = start(where);
    if (!first) await TestBed.inject(AppCheckService).setIsFirstLaunch(false);
    if (place) await TestBed.inject(UserService).saveOrderShip(home);
    void startUp.run();
    await wait(4);
    expect(happened).toEqual([`0 links, first launch ${first}`, ...expected]);
    expect(await TestBed.inject(AppCheckService).getIsFirstLaunch()).toBe(false);
  });

  it.each([
    ['once it is allowed', 'finish', true, undefined, home.short_address],
    ['unless the person chose one meanwhile', 'finish', true, 'Han Market', 'Han Market'],
    ['but not without it', 'finish', false, undefined, undefined],
    ['but not when the question was put aside', 'backdrop', true, undefined, undefined],
  ])('takes the position as the first address, %s', async (_name, role, location_granted, chosen, delivered) => {
    device.push = false;
    void start('android').run();
    const choices: unknown[] = [];
    TestBed.inject(LocationEventService)
      .getAddressSelectedObservable()
      .subscribe(({ short_address }) => choices.push(short_address));
    await wait(2);
    dismissed({ role, data: { location_granted } });
    await wait(0.5);
    if (chosen) {
      await TestBed.inject(LocationEventService).publishAddressSelected({ ...home, short_address: chosen });
    }
    await wait(1);
    expect((await TestBed.inject(UserService).getOrderShip())?.short_address).toBe(delivered);
    // A form that waits for a choice takes nothing else.
    expect(choices).toEqual(chosen ? [chosen] : []);
  });

  it("connects to the live database, though the browser's question for the position stays open", async () => {
    const startUp = start('browser');
    vi.spyOn(TestBed.inject(LocationService), 'getPositionAndAddress').mockReturnValue(NEVER);
    TestBed.inject(FirstPlace).findAtOnce();
    await wait(0);
    void startUp.run();
    await wait(1);
    expect(startUp.connection()).toBeDefined();
  });

  it('probes the realtime connection when the app comes back, one at a time', async () => {
    device.isAlive = false;
    const startUp = start('android');
    await TestBed.inject(UserService).saveCurrentUser({ id: 7 });
    startUp.resume();
    const back = async (seconds: number) => {
      resume.next();
      await wait(seconds);
    };
    await back(3);
    await back(3);
    await back(0);
    expect(happened).toEqual(['0 probe', '0 realtime sign-in', '0 badge', '6 probe', '6 realtime sign-in', '6 badge']);
  });

  it.each<['android' | 'browser', string[]]>([
    ['android', ['0 probe', '0 badge']],
    ['browser', []],
  ])('probes the connection of a visitor only where the app is installed: %s', async (where, expected) => {
    start(where).resume();
    resume.next();
    await wait(0);
    expect(happened).toEqual(expected);
  });

  const outdated = 'alert The app is not the most updated version. Please update to the latest version';

  it.each<[string, 'android' | 'browser', string | null, string | undefined, string[], string | null]>([
    ['an old app', 'android', '1.9.0', '1.10', [`2 ${outdated}`], '1.9.0'],
    ['a newer one', 'android', '2.0', '1.10', [], '2.0'],
    ['a first visit', 'browser', null, '1.10', [], '1.10'],
    ['an old web app', 'browser', '1.9', '1.10', ['2 Tovelo 최신버전 설치중입니다', '2 reload'], '1.10'],
    ['the same web app', 'browser', '1.10.0', '1.10', [], '1.10.0'],
    ['no answer', 'browser', '1.9', undefined, [], '1.9'],
  ])('compares its version: %s', async (_name, where, known, newest, expected, stored) => {
    device.version = where === 'browser' ? null : known;
    device.newest = newest;
    start(where);
    const store = TestBed.inject(KeyValueStore);
    if (known && where === 'browser') await store.write('tovelo:version', known);
    TestBed.inject(StartUpVersions).settingAppInfo();
    await wait(3);
    expect(happened).toEqual(expected);
    expect((await store.read(['tovelo:version']))[0]).toBe(stored);
  });

  it('suggests the installed app once a day', async () => {
    start('browser');
    const versions = TestBed.inject(StartUpVersions);
    const opened = vi.spyOn(versions as unknown as { open(): void }, 'open').mockReturnValue();
    void versions.recommendAppInstall();
    await wait(5);
    expect(happened).toEqual(['4 offer 앱을 설치 하시겠습니까?']);
    expect(opened).toHaveBeenCalledWith(expect.stringContaining('play.google.com'));
    vi.setSystemTime(began + 86_400_000);
    void versions.recommendAppInstall();
    await wait(5);
    expect(happened).toHaveLength(1);
  });

  it('tells the backend of the device after a login, and everybody of who is there', async () => {
    void start('browser').run();
    await wait(1);
    const events = TestBed.inject(LoginEventService);
    await events.publishLoginAfter({ id: 7 });
    await wait(0);
    await events.publishLogoutBefore({ id: 7 });
    await wait(0);
    expect(happened.map((step) => step.slice(2))).toEqual(['device record', '7 online', '7 offline']);
  });
});
