import { TestBed } from '@angular/core/testing';
import { Router } from '@angular/router';
import { ActionSheetController } from '@ionic/angular/action-sheet-controller';
import { AlertController } from '@ionic/angular/alert-controller';
import { LoadingController } from '@ionic/angular/loading-controller';
import { NavController } from '@ionic/angular/nav-controller';
import { provideIonicAngular } from '@ionic/angular/provide';

import { ModalController } from '@/core/overlays/modal-controller';
import { PopoverController } from '@/core/overlays/popover-controller';
import { InstalledApp } from '@/platform/installed-app';
import { provideShell } from '../../../testing/fake-shell';

import { BackbuttonEventService } from '../events/backbutton-event-service';
import { ToastService } from '../feedback/toast-service';
import { BackbuttonService, backRule } from './backbutton-service';

it.each([
  ['/shops/15', 'shop'],
  ['/shops/15?from=home', 'back'],
  ['/shops/15/details', 'back'],
  ['/', 'exit'],
  ['/?locale=th', 'exit'],
  ['/post', 'home'],
  ['/posts/7', 'home'],
  ['/cart-basic', 'home'],
  ['/myinfo', 'home'],
  ['/order', 'minimize'],
  ['/order/2', 'minimize'],
  ['/notices/3', 'back'],
])('back on %s means: %s', (url, rule) => {
  expect(backRule(url)).toBe(rule);
});

describe('the back button', () => {
  /** What lies over the page, the topmost of its kind last. */
  let open: Record<string, { componentProps?: object }[]>;
  let done: string[];
  let url: string;
  let button: BackbuttonService;

  const overlay = (kind: string) => ({
    getTop: () => {
      const top = open[kind]?.at(-1);
      const dismiss = (_: unknown, role?: string) => {
        done.push(`${role === 'backdrop' ? 'close' : 'answer'} ${kind}`);
        return Promise.resolve(!!open[kind].pop());
      };
      return Promise.resolve(top && { ...top, dismiss });
    },
  });
  const note = (what: string) => () => Promise.resolve(done.push(what));

  beforeEach(() => {
    vi.useFakeTimers();
    open = {};
    done = [];
    url = '/notices/3';
    TestBed.configureTestingModule({
      providers: [
        provideShell('android'),
        { provide: AlertController, useValue: overlay('alert') },
        { provide: ActionSheetController, useValue: overlay('sheet') },
        { provide: PopoverController, useValue: overlay('popover') },
        { provide: ModalController, useValue: overlay('modal') },
        { provide: LoadingController, useValue: overlay('loading') },
        { provide: NavController, useValue: { pop: note('back') } },
        {
          provide: Router,
          useValue: {
            get url() {
              return url;
            },
            navigateByUrl: (to: string) => note(`go ${to}`)(),
          },
        },
        {
          provide: InstalledApp,
          useValue: { exit: note('exit'), minimize: note('minimize'), takeBackButton: () => Promise.resolve() },
        },
        { provide: ToastService, useValue: { warningBottomToast: note('hint') } },
      ],
    });
    button = TestBed.inject(BackbuttonService);
    button.addEvent();
  });
  afterEach(() => vi.useRealTimers());

  async function press(times = 1): Promise<string[]> {
    done = [];
    for (let i = 0; i < times; i++) await button.handleBackButton(new Event('backbutton'));
    return done;
  }

  it('closes what lies over the page, one thing at a time', async () => {
    open = { modal: [{}, {}], alert: [{}], popover: [{}], sheet: [{}] };
    const menu = Object.assign(document.createElement('ion-menu'), {
      className: 'show-menu',
      getClientRects: () => [{}],
      isOpen: () => Promise.resolve(true),
      close: () => note('close menu')().then(() => menu.remove()),
    });
    document.body.append(menu);
    expect(await press(7)).toEqual([
      'close alert',
      'close sheet',
      'close popover',
      'close modal',
      'close modal',
      'close menu',
      'back',
    ]);
  });

  it('leaves alone what blocks it, and waits for work to end', async () => {
    open = { modal: [{ componentProps: { blockBackbutton: true } }] };
    expect(await press(2)).toEqual([]);
    open = { loading: [{}] };
    expect(await press()).toEqual([]);
  });

  it('goes on when an overlay fails to close', async () => {
    vi.spyOn(console, 'warn').mockReturnValue();
    vi.spyOn(TestBed.inject(AlertController), 'getTop').mockRejectedValue(new Error('gone'));
    expect(await press()).toEqual(['back']);
  });

  it('ends the app when it is pressed twice within two seconds on the home tab', async () => {
    url = '/';
    expect(await press()).toEqual(['hint']);
    vi.advanceTimersByTime(2000);
    expect(await press()).toEqual(['hint']);
    vi.advanceTimersByTime(1999);
    expect(await press()).toEqual(['exit']);
  });

  it('minimizes the app on the order tab, unless the web view has just gone back by itself', async () => {
    url = '/order/2';
    expect(await press()).toEqual(['minimize']);
    window.dispatchEvent(new PopStateEvent('popstate'));
    expect(await press()).toEqual([]);
    vi.advanceTimersByTime(300);
    expect(await press()).toEqual(['minimize']);
  });

  it('lets the page of a shop decide, and leads from the other tabs to the home tab', async () => {
    const told = vi.fn();
    TestBed.inject(BackbuttonEventService).getShopPagePopObservable().subscribe(told);
    url = '/shops/15';
    expect(await press()).toEqual([]);
    expect(told).toHaveBeenCalledOnce();
    url = '/cart';
    expect(await press()).toEqual(['go /']);
  });
});

it('does nothing on an iPhone, which has no back button', () => {
  TestBed.configureTestingModule({
    providers: [provideIonicAngular(), provideShell('ios'), { provide: ToastService, useValue: {} }],
  });
  expect(TestBed.inject(BackbuttonService).addEvent()).toBe(false);
});
