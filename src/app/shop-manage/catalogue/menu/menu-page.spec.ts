import { TestBed } from '@angular/core/testing';
import { ActivatedRoute, Router, convertToParamMap, provideRouter } from '@angular/router';
import { provideIonicAngular } from '@ionic/angular/provide';
import { provideTranslateService } from '@ngx-translate/core';
import { NEVER, defer, of, throwError } from 'rxjs';

import { AlertService } from '@/core/feedback/alert-service';
import { ProductService } from '@/core/market/product-service';
import { ShopService } from '@/core/market/shop-service';
import { Auth } from '@/core/user/auth';
import { BarcodeService } from '@/shared/outside/barcode-service';

import { provideShell } from '../../../../testing/fake-shell';
import { MenuPage } from './menu-page';

const noodles = { id: 7, shop_id: 1, category_id: 100, price: 1 };
const scan = { text: '880', cancelled: false };
/** Comes when the owner is on another page. */
const late = defer(() => {
  vi.spyOn(TestBed.inject(Router), 'url', 'get').mockReturnValue('/ceo-home');
  return of({ data: [noodles], total: 1 });
});

it.each([
  ['opens what it finds', scan, of({ data: [noodles], total: 1 }), '100', '/shop-manage/shops/1/products/7'],
  ['offers a new dish', scan, of({ data: [], total: 0 }), '0', '/shop-manage/shops/1/products/new?sku=880'],
  [
    'puts a new dish where the owner is',
    scan,
    of({ data: [], total: 0 }),
    '100',
    '/shop-manage/shops/1/products/new/category/100?sku=880',
  ],
  ['goes nowhere without an answer', scan, throwError(() => 'No'), '0', undefined],
  ['leads nobody away who has left', scan, late, '100', undefined],
  ['forgets a cancelled one', { ...scan, cancelled: true }, of({ data: [noodles], total: 1 }), '0', undefined],
])('a scanned barcode %s', async (_, scanned, answer, categoryId, target) => {
  const confirm = (_header: string, confirmed: () => void) => confirmed();
  const snapshot = {
    paramMap: convertToParamMap({ shop_id: '1' }),
    queryParamMap: convertToParamMap({ categoryId }),
  };
  TestBed.configureTestingModule({
    providers: [
      provideIonicAngular(),
      provideRouter([]),
      provideShell('ios'),
      provideTranslateService(),
      { provide: ActivatedRoute, useValue: { snapshot, queryParamMap: NEVER } },
      { provide: AlertService, useValue: { confirm } },
      { provide: Auth, useValue: { isManager: () => Promise.resolve(false) } },
      { provide: BarcodeService, useValue: { scanBarcode: () => Promise.resolve(scanned) } },
      { provide: ProductService, useValue: { getShopSimpleProductPage: () => answer } },
      { provide: ShopService, useValue: { getProductCategoriesUpdate: () => of([{ id: 100, name: '국수' }]) } },
    ],
  });
  const opened: string[] = [];
  const router = TestBed.inject(Router);
  vi.spyOn(router, 'navigateByUrl').mockImplementation((url) => {
    opened.push(router.serializeUrl(url as never));
    return Promise.resolve(true);
  });
  const fixture = TestBed.createComponent(MenuPage);
  await fixture.whenStable();
  (fixture.nativeElement as HTMLElement).querySelector<HTMLElement>('button[aria-label="바코드"]')!.click();
  await vi.waitFor(() => expect(opened).toHaveLength(target ? 1 : 0));
  await new Promise((resolve) => setTimeout(resolve));
  expect(opened).toEqual(target ? [target] : []);
});
