import { TestBed } from '@angular/core/testing';
import { provideRouter } from '@angular/router';
import { provideIonicAngular } from '@ionic/angular/provide';
import { provideTranslateService } from '@ngx-translate/core';
import { Subject, of } from 'rxjs';

import { ShopEventService } from '@/core/events/shop-event-service';
import { AlertService } from '@/core/feedback/alert-service';
import { ToastService } from '@/core/feedback/toast-service';
import { ShopService } from '@/core/market/shop-service';
import { Params } from '@/core/http/api';
import { ModalController } from '@/core/overlays/modal-controller';
import { Auth } from '@/core/user/auth';
import { Shell } from '@/platform/shell';

import { provideShell } from '../../../../testing/fake-shell';
import { CeoHomePage } from './ceo-home-page';
import { DashboardService } from './dashboard-service';
import { ManagedShop } from './manage-shop-item';

const noodles: ManagedShop = { id: 7, name: '국수', holiday: false, disabled_delivery: false };
const coffee: ManagedShop = { id: 12, name: '커피', holiday: false, disabled_delivery: false };

/** The home of somebody with two shops; what it asks for and what it says is written down. */
async function open(sales = new Subject<ManagedShop>(), held = [noodles, coffee]) {
  const asked: Params[] = [];
  const sent: ManagedShop[] = [];
  const said: string[] = [];
  const say = (text: string) => Promise.resolve(said.push(text));
  const picked: unknown[] = [];
  const tasks: object[] = [];
  const world = { asked, sent, said, picked, tasks, hold: (shops: ManagedShop[]) => (held = shops) };
  // The figures never come into view, so they aren't loaded.
  vi.stubGlobal(
    'IntersectionObserver',
    class {
      observe() {}
      disconnect() {}
    },
  );
  TestBed.configureTestingModule({
    providers: [
      provideIonicAngular(),
      provideRouter([]),
      provideShell('browser'),
      provideTranslateService(),
      { provide: Auth, useValue: { isManager: () => Promise.resolve(true) } },
      { provide: AlertService, useValue: { confirm: (_: string, confirmed: () => void) => confirmed() } },
      { provide: ToastService, useValue: { successTopToast: say, dangerTopToast: say } },
      {
        provide: ModalController,
        useValue: {
          create: () =>
            Promise.resolve(
              Object.assign(document.createElement('div'), {
                onWillDismiss: () => Promise.resolve({ data: picked.shift() }),
                present: () => Promise.resolve(),
              }),
            ),
        },
      },
      {
        provide: DashboardService,
        useValue: {
          getDashboardOwner: () => of({ notices: [], app_contacts: [], shops: held, shop_task: tasks.at(-1) }),
        },
      },
      {
        provide: ShopService,
        useValue: {
          getMyshops: (params: Params) => {
            asked.push(params);
            return of(held);
          },
          changeSalesStatus: (shop: ManagedShop) => {
            sent.push(shop);
            return sales;
          },
        },
      },
    ],
  });
  const fixture = TestBed.createComponent(CeoHomePage);
  await fixture.whenStable();
  const element = fixture.nativeElement as HTMLElement;
  const press = async (selector: string) => {
    element.querySelector<HTMLElement>(selector)!.click();
    // A modal's result arrives some microtasks later.
    await new Promise((resolve) => setTimeout(resolve));
    await fixture.whenStable();
  };
  const switches = () => [...element.querySelectorAll<HTMLButtonElement>('app-my-store .row button')];
  return { ...world, fixture, press, switches };
}

const stop = 'app-my-store .row button';

it('sends one change of the sales at a time, and shows it although the list was loaded anew meanwhile', async () => {
  const sales = new Subject<ManagedShop>();
  const { fixture, hold, press, said, sent, switches } = await open(sales);
  // A colleague has ended deliveries since.
  hold([{ ...noodles, disabled_delivery: true }, coffee]);
  await press(stop);
  expect(switches().map(({ disabled }) => disabled)).toEqual([true, true]);
  expect(sent).toMatchObject([{ ...noodles, holiday: true, disabled_delivery: true }]);

  hold([{ ...noodles, holiday: true }, coffee]);
  TestBed.inject(ShopEventService).publishShopUpdated({});
  sales.next({ ...noodles, holiday: true });
  sales.complete();
  await fixture.whenStable();
  expect(switches().map(({ textContent }) => textContent?.trim())).toEqual(['준비중|영업', '영업중']);
  expect(said).toEqual(['영업상태 정보가 변경되었습니다']);
});

it('shows that a colleague delivers again, also when the answer leaves out what is off', async () => {
  const sales = new Subject<ManagedShop>();
  const { fixture, hold, press, switches } = await open(sales, [{ ...noodles, disabled_delivery: true }]);
  hold([{ id: 7, name: '국수' }]);
  await press(stop);
  sales.next({ id: 7, holiday: true });
  sales.complete();
  await new Promise((resolve) => setTimeout(resolve));
  await fixture.whenStable();
  expect(switches().map(({ textContent }) => textContent?.trim())).toEqual(['준비중|영업', '영업중']);
});

it('shows who comes back to it that a shop was closed on another device', async () => {
  const { fixture, hold, switches } = await open();
  hold([{ ...noodles, holiday: true }, coffee]);
  (TestBed.inject(Shell).resume as Subject<void>).next();
  await fixture.whenStable();
  expect(switches()[0].textContent.trim()).toBe('준비중|영업');
});

it('loads the shops again after a change that failed', async () => {
  const sales = new Subject<ManagedShop>();
  const { asked, fixture, press, said, switches } = await open(sales);
  await press(stop);
  sales.error('No');
  await new Promise((resolve) => setTimeout(resolve));
  await fixture.whenStable();
  expect(said).toEqual([]);
  expect(asked).toHaveLength(2);
  expect(switches().map(({ disabled, textContent }) => [disabled, textContent?.trim()])).toEqual([
    [false, '영업중'],
    [false, '영업중'],
  ]);
});

it('narrows to the shops that a manager picks, the latest first', async () => {
  const { asked, picked, press } = await open();
  const filters = () => asked.map(({ filter_shop }) => filter_shop);
  const pick = 'app-shop-selection .head button';
  const reset = `${pick}:last-child`;
  await press(reset);
  picked.push({ state: 'close' }, { state: 'selected', shop: noodles }, { state: 'selected', shop: coffee });
  picked.push({ state: 'selected', shop: { ...noodles, id: '7' } });
  while (picked.length) {
    const left = picked.length;
    await press(pick);
    await vi.waitFor(() => expect(picked).toHaveLength(left - 1));
  }
  expect(filters()).toEqual(['7', '12,7']);
  await press('app-shop-selection li:last-child button');
  await press(reset);
  expect(filters()).toEqual(['7', '12,7', '12', '']);
});

it('tells somebody without a shop how far the request for one is, also after coming back from it', async () => {
  const { fixture, hold, tasks } = await open(undefined, []);
  const said = async () => {
    fixture.componentInstance.ionViewWillEnter();
    await fixture.whenStable();
    return (fixture.nativeElement as HTMLElement).querySelector('app-empty h2')?.textContent;
  };
  expect(await said()).toBe('나의 상점이 없어요');
  tasks.push({ id: 3, status: 'pending' });
  expect(await said()).toBe('입점 처리 대기중입니다');
  tasks.push({ id: 3, status: 'completed' });
  expect(await said()).toBe('입점 처리중 입니다');
  hold([noodles]);
  expect(await said()).toBeUndefined();
});

it('asks for the day that it shows, which is the shops’ own, also in a distant time zone', async () => {
  vi.stubEnv('TZ', 'America/Los_Angeles');
  vi.useFakeTimers({ now: new Date('2026-05-02T02:00:00Z'), toFake: ['Date'] });
  const { asked, fixture } = await open();
  TestBed.inject(ShopEventService).publishShopUpdated({});
  expect(asked).toMatchObject([{ filter_date: '2026-05-02T05:00:00.000Z' }]);
  expect((fixture.nativeElement as HTMLElement).textContent).toContain('2026-05-02');
  vi.useRealTimers();
  vi.unstubAllEnvs();
});
