import { TestBed } from '@angular/core/testing';
import { Router, provideRouter } from '@angular/router';
import { provideTranslateService } from '@ngx-translate/core';
import { Subject, of } from 'rxjs';

import { ProductService } from '@/core/market/product-service';
import { HomeBanner as Banner } from '@/core/records/home';

import { HomeBanner } from './home-banner';

it.each<[string, Partial<Banner>, string[]]>([
  ['a shop', { type: 'shop', shop_id: 4 }, ['/shops/4']],
  ['a dish', { type: 'product', product_id: 7, shop_id: 4 }, ['/products/7/shop/4']],
  ['a dish whose shop it leaves out', { type: 'product', product_id: 7 }, ['/products/7/shop/5']],
  ['a page', { type: 'direct', type_url: '/promotions/2' }, ['/promotions/2']],
  ['nowhere without an id', { type: 'shop' }, []],
])('a banner leads to %s', async (_, banner, pages) => {
  vi.stubGlobal('matchMedia', () => ({ matches: false }));
  TestBed.configureTestingModule({
    providers: [
      provideTranslateService(),
      { provide: ProductService, useValue: { getByIdDisplayV2: (id: number) => of({ id, shop_id: 5 }) } },
    ],
  });
  const went = vi.spyOn(TestBed.inject(Router), 'navigateByUrl').mockResolvedValue(true);
  const home = TestBed.createComponent(HomeBanner);
  home.componentRef.setInput('banners', [{ id: 1, ...banner }]);
  await home.whenStable();
  (home.nativeElement as HTMLElement).querySelector('button')!.click();
  await vi.waitFor(() => expect(went.mock.calls.map(([url]) => String(url))).toEqual(pages));
});

it.each<[string, goesFirst: boolean, page: string]>([
  ['stops nobody who has gone on to another page since', false, '/shops/4'],
  ['leads there although a slow page was asked for before', true, '/products/7/shop/5'],
])('a late answer about a dish %s', async (_, goesFirst, page) => {
  vi.stubGlobal('matchMedia', () => ({ matches: false }));
  const dish = new Subject<object>();
  const arrival = new Subject<boolean>();
  const routes = ['shops/4', 'products/:id/shop/:shop'].map((path) => ({ path, children: [] }));
  TestBed.configureTestingModule({
    providers: [
      provideTranslateService(),
      provideRouter([{ ...routes[0], canActivate: [() => arrival] }, routes[1]]),
      { provide: ProductService, useValue: { getByIdDisplayV2: () => dish } },
    ],
  });
  const router = TestBed.inject(Router);
  const home = TestBed.createComponent(HomeBanner);
  home.componentRef.setInput('banners', [{ id: 1, type: 'product', product_id: 7 }]);
  await home.whenStable();
  const go = async () => {
    void router.navigateByUrl('/shops/4');
    await vi.waitFor(() => expect(arrival.observed).toBe(true));
  };
  if (goesFirst) await go();
  (home.nativeElement as HTMLElement).querySelector('button')!.click();
  await vi.waitFor(() => expect(dish.observed).toBe(true));
  if (!goesFirst) await go();
  dish.next({ id: 7, shop_id: 5 });
  dish.complete();
  await new Promise((resolve) => setTimeout(resolve));
  arrival.next(true);
  await vi.waitFor(() => expect(router.url).toBe(page));
});
