import { provideHttpClient } from '@angular/common/http';
import { TestBed } from '@angular/core/testing';

import { Product } from '@/core/records/product';
import { Shop } from '@/core/records/shop';
import { StorageService } from '@/core/storage/storage-service';
import { KeyValueStore, MemoryStore } from '@/platform/key-value-store';

import { RecentViewStorageService } from './recent-view-storage-service';
import { ViewEventService } from './view-event-service';
import { ViewService } from './view-service';

describe('what was looked at and liked', () => {
  let views: ViewService;
  const dish = (id: number | string, name = '') => ({ id, name, price: 1 }) as Product;
  const ids = (rows: { id?: number | string }[]) => rows.map(({ id }) => id);

  beforeEach(() => {
    TestBed.configureTestingModule({
      providers: [provideHttpClient(), { provide: KeyValueStore, useClass: MemoryStore }],
    });
    views = TestBed.inject(ViewService);
  });

  it('is listed newest first, each record once and in its latest state', async () => {
    for (let id = 1; id <= 21; id++) await views.viewProduct(dish(id));
    await views.viewProduct(dish('5', 'now'));
    const viewed = await views.getViewProducts();
    expect(viewed).toHaveLength(20);
    expect(viewed[0]).toMatchObject({ id: '5', name: 'now' });
    expect(ids(viewed)).not.toContain(5);
    expect(ids(viewed)).not.toContain(1);
  });

  it('keeps both of two quick likes and tells each list as it then is', async () => {
    const told: unknown[] = [];
    TestBed.inject(ViewEventService)
      .getStoreShopsObservable()
      .subscribe((shops) => told.push(ids(shops)));
    const shop = (id: number) => Object.assign(new Shop(), { id });
    await Promise.all([views.storeShop(shop(1)), views.storeShop(shop(2)), views.removeStoreShop({ id: '1' })]);
    expect(ids(await views.getStoreShops())).toEqual([2]);
    expect(told).toEqual([[1], [2, 1], [2]]);
  });

  it('reads lists that an older version kept as text', async () => {
    await TestBed.inject(StorageService).set('products', JSON.stringify([dish(7)]));
    expect(ids(await views.getViewProducts())).toEqual([7]);
  });

  it('remembers the last dishes of each shop', async () => {
    const recent = TestBed.inject(RecentViewStorageService);
    for (const id of [1, 2, 1]) await recent.addProduct(7, id);
    await recent.addProduct(8, 3);
    expect(await recent.getShopProducts('7')).toEqual([1, 2]);
    expect(await recent.getAllProducts()).toEqual([3, 1, 2]);
    await recent.clearShopProducts(7);
    expect(await recent.getAllShopProducts()).toEqual({ 8: [3] });
  });
});
