import { TestBed } from '@angular/core/testing';
import { ActivatedRoute, convertToParamMap, provideRouter } from '@angular/router';
import { provideIonicAngular } from '@ionic/angular/provide';
import { provideTranslateService } from '@ngx-translate/core';
import { Observable, Subject, defer, of, throwError } from 'rxjs';

import { AlertService } from '@/core/feedback/alert-service';
import { LoadingService } from '@/core/feedback/loading-service';
import { ToastService } from '@/core/feedback/toast-service';
import { ShopService } from '@/core/market/shop-service';
import { AppOrder, ShopBanner } from '@/core/records/app-order';

import { provideShell } from '../../../../testing/fake-shell';
import { AppOrderService } from './app-order-service';
import { AppProductService } from './app-product-service';
import { AppProductsPage } from './app-products-page';

const banner = (id: number): ShopBanner => ({
  id,
  name: 'Lunch',
  position: 'home',
  display_end_at_local: '2026-06-01 00:00:00',
});
const product = { id: 5, name: 'On top', category: 'home', period: 1, price: 10, currency: 'VND', description: '' };

async function open(products: Observable<object[]> = of([product])) {
  history.replaceState(null, '');
  const banners = new Map([1, 2].map((id) => [String(id), new Subject<ShopBanner[]>()]));
  const add = vi.fn((_: AppOrder) => new Subject<AppOrder>());
  const warn = vi.fn();
  TestBed.configureTestingModule({
    providers: [
      provideIonicAngular(),
      provideRouter([]),
      provideShell('browser'),
      provideTranslateService(),
      {
        provide: ActivatedRoute,
        useValue: { snapshot: { queryParamMap: convertToParamMap({ selected_shop_id: '1' }) } },
      },
      { provide: AlertService, useValue: { confirm: (_: string, confirmed: () => void) => confirmed() } },
      { provide: LoadingService, useValue: { presentLoading: async () => ({ dismiss: () => undefined }) } },
      { provide: ToastService, useValue: { warningMiddleToast: warn } },
      {
        provide: ShopService,
        useValue: { getMyshops: () => of([]), getShopBanners: (id: number) => banners.get(String(id))! },
      },
      { provide: AppProductService, useValue: { getDisplayProducts: () => products } },
      { provide: AppOrderService, useValue: { add } },
    ],
  });
  const fixture = TestBed.createComponent(AppProductsPage);
  await fixture.whenStable();
  const screen = fixture.nativeElement as HTMLElement;
  const radios = () => [...screen.querySelectorAll<HTMLInputElement>('li input')];
  const buy = () => screen.querySelector<HTMLButtonElement>('li .button')!.click();
  const changeShop = (id: number) =>
    (fixture.componentInstance as unknown as { changeShop(id: number): void }).changeShop(id);
  return { fixture, screen, banners, add, warn, radios, buy, changeShop };
}

it('offers the banners of the chosen shop only, however late those of the one before come', async () => {
  const { fixture, banners, add, warn, radios, buy, changeShop } = await open();
  banners.get('1')!.next([banner(11)]);
  await fixture.whenStable();
  radios()[0].click();
  changeShop(2);
  banners.get('1')!.next([banner(11)]);
  await fixture.whenStable();
  expect(radios()).toHaveLength(1);
  buy();
  expect(warn).toHaveBeenCalledWith('배너를 선택해주세요');

  banners.get('2')!.next([banner(21)]);
  await fixture.whenStable();
  radios()[0].click();
  buy();
  expect(add).toHaveBeenCalledExactlyOnceWith(expect.objectContaining({ shop_id: 2, product_id: 5, banner_id: 21 }));
});

it('sends no second purchase while one runs', async () => {
  const { fixture, add, radios, buy } = await open();
  radios().at(-1)!.click();
  buy();
  buy();
  expect(add).toHaveBeenCalledOnce();
  expect(add.mock.calls[0][0].banner_id).toBe('0');
  await fixture.whenStable();
  buy();
  expect(add).toHaveBeenCalledOnce();
});

it('also asks again for the banners when the page is tried again', async () => {
  const offline = throwError(() => new Error('offline'));
  const answers = [offline, of([product])];
  const { fixture, screen, banners, radios } = await open(defer(() => answers.shift()!));
  banners.get('1')!.error(new Error('offline'));
  banners.set('1', new Subject());
  screen.querySelector<HTMLButtonElement>('app-list-state button')!.click();
  banners.get('1')!.next([banner(11)]);
  await fixture.whenStable();
  expect(radios()).toHaveLength(2);
});
