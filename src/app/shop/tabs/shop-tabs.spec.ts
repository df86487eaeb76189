import { TestBed } from '@angular/core/testing';
import { of, throwError } from 'rxjs';

import { ShopService } from '@/core/market/shop-service';
import { Shell } from '@/platform/shell';

import { ShopTabService } from './shop-tab-service';
import { ShopTabs } from './shop-tabs';

it('asks for a tab once it is chosen, and again only when that failed', async () => {
  const parts = [{ id: 0 }, { id: 7 }];
  const whole = (id: number, product_type: string) => ({ id, product_type, shop_tab_product_categories: parts });
  const getById = vi.fn().mockReturnValueOnce(throwError(() => ''));
  getById.mockImplementation((id: number) => of({ shop_tab: whole(id, 'sale') }));
  const getShopProductSearchV2 = vi.fn((_shop: number, { page }: { page: number }) =>
    of({ data: [{ id: page * 2 }, { id: page * 2 + 1 }], total: 4, row_count: 3 }),
  );
  TestBed.configureTestingModule({
    providers: [
      ShopTabs,
      { provide: Shell, useValue: { width: 390 } },
      { provide: ShopService, useValue: { getShopProductSearchV2 } },
      { provide: ShopTabService, useValue: { getById } },
    ],
  });
  const tabs = TestBed.inject(ShopTabs);
  const asked = () => getShopProductSearchV2.mock.lastCall?.[1];
  tabs.take(5, [{ shop_tab: whole(1, 'all'), loaded: true }, { shop_tab: { id: 2 } }]);
  await vi.waitFor(() => expect(tabs.current()?.products.rows()).toHaveLength(2));
  expect(asked()).toMatchObject({ filter_product_type: 'all', category_id: '0', page: 1 });
  await tabs.current()?.products.next();
  expect([tabs.current()?.products.ended(), tabs.current()?.products.rowCount()]).toEqual([true, 3]);

  await tabs.choose(1);
  expect(tabs.current()?.state()).toBe('failed');
  await tabs.choose(1);
  tabs.current()?.category.set(1);
  await tabs.current()?.products.restart();
  expect(asked()).toMatchObject({ filter_product_type: 'sale', category_id: '7', page: 1 });
  await tabs.choose(0);
  expect(tabs.current()?.products.rows()).toHaveLength(4);
  await tabs.choose(1);
  expect(getById).toHaveBeenCalledTimes(2);
});
