import { TestBed } from '@angular/core/testing';
import { Subject } from 'rxjs';

import { AlertService } from '@/core/feedback/alert-service';
import { SoundService } from '@/core/feedback/sound-service';
import { ToastService } from '@/core/feedback/toast-service';
import { BrowserWindow, WindowOptions } from '@/platform/browser-window';
import { DeviceClipboard } from '@/platform/clipboard';
import { Launcher } from '@/platform/launcher';
import { Shell } from '@/platform/shell';

import { provideTextsIn } from '../../../testing/texts';
import { CopyService } from './copy-service';
import { GrabService } from './grab-service';
import { InAppBrowserService } from './in-app-browser-service';
import { NavigatorService } from './navigator-service';
import { WHERE_I_AM } from './where-i-am';

const iphone = { isNative: true, isIos: true, isAndroid: false };
const android = { isNative: true, isIos: false, isAndroid: true };
/** Of an Android phone: its browser has the system's tag too. */
const browser = { isNative: false, isIos: false, isAndroid: true };

const write = vi.fn<DeviceClipboard['write']>();
const warningBottomToast = vi.fn<ToastService['warningBottomToast']>();
const confirm = vi.fn<AlertService['confirm']>();
const whereIAm = vi.fn();
const launcher = { canLaunch: vi.fn(), hasNavigation: vi.fn(), navigate: vi.fn() };
const windows = { open: vi.fn(), openOutside: vi.fn<BrowserWindow['openOutside']>() };

function on(shell: Partial<Shell>): void {
  TestBed.configureTestingModule({
    providers: [
      provideTextsIn('en'),
      { provide: AlertService, useValue: { confirm } },
      { provide: BrowserWindow, useValue: windows },
      { provide: DeviceClipboard, useValue: { write } },
      { provide: Launcher, useValue: launcher },
      { provide: Shell, useValue: shell },
      { provide: SoundService, useValue: { playSelection: vi.fn() } },
      { provide: ToastService, useValue: { warningBottomToast } },
      { provide: WHERE_I_AM, useValue: whereIAm },
    ],
  });
}

beforeEach(() => {
  vi.resetAllMocks();
  for (const level of ['info', 'warn'] as const) vi.spyOn(console, level).mockImplementation(() => {});
});

describe('Grab', () => {
  const shop = { lat: 16.05, lng: 108.2, address: '12 Ngô & Sons #3 + bar, 50% off?' };
  const home = { lat: 16.1, lng: 108.25, address: '1 Trần Phú' };

  /** The trip that the opened link asks for. */
  async function trip(): Promise<Record<string, string>> {
    const link = new URL(await windows.openOutside.mock.calls[0][0]);
    expect([...link.searchParams.keys()]).toEqual(['af_dp', 'c', 'pid']);
    return Object.fromEntries(new URL(link.searchParams.get('af_dp')!).searchParams);
  }

  it('learns both addresses whole, whatever signs are in them', async () => {
    on(iphone);
    await TestBed.inject(GrabService).openGrab(shop, home, 'EXPRESS');
    expect(await trip()).toEqual({
      dropOffAddress: shop.address,
      dropOffLatitude: '16.05',
      dropOffLongitude: '108.2',
      pickUpAddress: home.address,
      pickUpLatitude: '16.1',
      pickUpLongitude: '108.25',
      screenType: 'EXPRESS',
      sourceID: '',
      taxiTypeId: '227',
    });
    expect(launcher.canLaunch).not.toHaveBeenCalled();
  });

  it.each([
    ['where the person is', () => Promise.resolve(home), ['1 Trần Phú', '16.1', '108.25']],
    ['nowhere when nobody knows', () => Promise.reject(new Error('refused')), ['', '0', '0']],
  ])('picks up %s', async (_name, find, from) => {
    whereIAm.mockImplementation(find);
    on(browser);
    await TestBed.inject(GrabService).openGrab(shop);
    const { pickUpAddress, pickUpLatitude, pickUpLongitude, screenType } = await trip();
    expect([pickUpAddress, pickUpLatitude, pickUpLongitude]).toEqual(from);
    expect(screenType).toBe('BOOKING');
  });

  it('asks before it leads to the installation page', async () => {
    launcher.canLaunch.mockResolvedValue(false);
    on(android);
    await TestBed.inject(GrabService).openGrab(shop, home);
    expect(windows.openOutside).not.toHaveBeenCalled();
    void confirm.mock.calls[0][1]();
    expect(await trip()).toMatchObject({ dropOffLatitude: '16.05', pickUpLatitude: '16.1' });
  });
});

describe('directions', () => {
  const [start, end] = [
    { lat: 16.05, lng: 108.2 },
    { lat: 16.1, lng: 108.25 },
  ];

  it.each([
    { phone: 'an iPhone', shell: iphone, installed: ['google_maps', 'apple_maps'], app: 'google_maps' },
    { phone: 'an iPhone', shell: iphone, installed: ['apple_maps'], app: 'apple_maps' },
    { phone: 'an iPhone', shell: iphone, installed: [], app: 'user_select' },
    { phone: 'an Android phone', shell: android, installed: ['google_maps'], app: 'google_maps' },
    { phone: 'an Android phone', shell: android, installed: ['apple_maps'], app: 'user_select' },
  ])('on $phone with $installed come from $app', async ({ shell, installed, app }) => {
    launcher.hasNavigation.mockImplementation((one: string) => Promise.resolve(installed.includes(one)));
    on(shell);
    await TestBed.inject(NavigatorService).goto(start, end);
    expect(launcher.navigate).toHaveBeenCalledExactlyOnceWith(app, [16.1, 108.25], '16.05, 108.2');
  });

  it('in the browser open on the web', async () => {
    on(browser);
    await TestBed.inject(NavigatorService).goto(start, end);
    const { pathname, searchParams } = new URL(await windows.openOutside.mock.calls[0][0]);
    expect(pathname).toBe('/maps/dir/');
    expect(Object.fromEntries(searchParams)).toMatchObject({
      travelmode: 'driving',
      origin: '16.05,108.2',
      destination: '16.1,108.25',
    });
  });
});

describe('a payment page', () => {
  it('closes itself with a message, and only with that', () => {
    const page = {
      refused: new Subject<void>(),
      loadStop: new Subject<object>(),
      loadError: new Subject<object>(),
      message: new Subject<object>(),
      executeScript: vi.fn<(code: string) => Promise<void>>(),
      close: vi.fn(),
    };
    windows.open.mockReturnValue(page);
    on(iphone);
    expect(TestBed.inject(InAppBrowserService).payment('https://pay.test')).toBe(page);
    const [url, settings] = windows.open.mock.calls[0] as [string, WindowOptions];
    expect(url).toBe('https://pay.test');
    expect(settings).toMatchObject({ closebuttoncaption: 'Cancel', hardwareback: 'no', clearcache: 'yes' });

    page.message.next({ data: { action: 'paid' } });
    page.message.next({});
    page.loadError.next({ message: 'offline' });
    expect(page.close).not.toHaveBeenCalled();
    page.message.next({ data: { action: 'close' } });
    expect(page.close).toHaveBeenCalledOnce();
  });

  it('gets a fixed viewport and a way back after each load', () => {
    const page = {
      refused: new Subject<void>(),
      loadStop: new Subject<object>(),
      loadError: new Subject(),
      message: new Subject(),
      executeScript: vi.fn(),
    };
    windows.open.mockReturnValue(page);
    on(iphone);
    TestBed.inject(InAppBrowserService).payment('https://pay.test');
    page.loadStop.next({});

    document.head.innerHTML = '<meta name="viewport" content="width=980">';
    document.body.innerHTML = '<button id="back">Back</button>';
    const postMessage = vi.fn();
    vi.stubGlobal('webkit', { messageHandlers: { cordova_iab: { postMessage } } });
    // eslint-disable-next-line @typescript-eslint/no-implied-eval -- as the page itself runs it
    new Function(page.executeScript.mock.calls[0][0] as string)();
    document.getElementById('back')!.click();
    expect(document.querySelector('meta')!.content).toContain('width=device-width');
    expect(postMessage).toHaveBeenCalledExactlyOnceWith('{"action":"close"}');
    vi.unstubAllGlobals();
  });
});

describe('copying', () => {
  beforeEach(() => on(browser));

  it.each([
    ['12-3 (VCB)', ['123'], ['계좌번호가 복사되었습니다']],
    ['', [''], ['계좌번호가 복사되었습니다']],
    [null, [], []],
  ])('takes the digits of the account %j', async (account, copied, toasts) => {
    await TestBed.inject(CopyService).copyAccount(account);
    expect(write.mock.calls.flat()).toEqual(copied);
    expect(warningBottomToast.mock.calls.flat()).toEqual(toasts);
  });

  it('claims no success when the clipboard refuses', async () => {
    write.mockRejectedValue(new Error('denied'));
    await TestBed.inject(CopyService).copyText('hello');
    expect(warningBottomToast.mock.calls.flat()).toEqual(['복사하지 못했습니다']);
  });

  it('leaves it to its caller to tell that there is no text', async () => {
    write.mockImplementation(async (text) => void (await text));
    await expect(TestBed.inject(CopyService).copyText(Promise.reject(new Error('offline')))).rejects.toThrow('offline');
    expect(warningBottomToast).not.toHaveBeenCalled();
  });
});
