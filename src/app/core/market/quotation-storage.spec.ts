import { provideHttpClient } from '@angular/common/http';
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';

import { CourierQuotation } from '@/core/records/courier-quotation';
import { followClock, serverNow } from '@/core/server-now';
import { UserService } from '@/core/user/user-service';
import { KeyValueStore, MemoryStore } from '@/platform/key-value-store';

import { QuotationStorage } from './quotation-storage';

describe('the prices of the courier', () => {
  const [home, beach] = [
    { lat: 16.05, lng: 108.24 },
    { lat: 16.07, lng: 108.25 },
  ];
  const quote = (shop_id: number, place = home, delivery_price = 1, minutes = 5): CourierQuotation => ({
    status: 'success',
    shop_id,
    ship_lat: place.lat,
    ship_lng: place.lng,
    expires_timestamp: serverNow() + minutes * 60_000,
    delivery_price,
    currency: 'VND',
  });
  let storage: QuotationStorage;
  const moveTo = (place: typeof home) => TestBed.inject(UserService).saveOrderShip(place);

  beforeEach(async () => {
    TestBed.configureTestingModule({
      providers: [provideHttpClient(), provideTranslateService(), { provide: KeyValueStore, useClass: MemoryStore }],
    });
    storage = TestBed.inject(QuotationStorage);
    await moveTo(home);
  });

  it('hold for one destination each', async () => {
    await storage.setLalamoveQuotation(quote(1, home, 20));
    await storage.setLalamoveQuotation(quote(1, home, 30));
    await moveTo(beach);
    expect(await storage.getLalamoveQuotation(1)).toBeUndefined();
    await storage.setLalamoveQuotation(quote(1, beach, 40));
    expect(await storage.getLalamoveQuotation('1')).toMatchObject({ delivery_price: 40 });
    await moveTo(home);
    expect(await storage.getLalamoveQuotation(1)).toMatchObject({ delivery_price: 30 });
    expect(await storage.getFilterLalamoveQuotations()).toHaveLength(2);
  });

  it.each([1, -1])('hold by the clock of the servers: this phone is %i hours behind', async (hours) => {
    followClock(hours * 3_600_000);
    await storage.setLalamoveQuotation(quote(1));
    await storage.setLalamoveQuotation(quote(2, home, 1, -5));
    const kept = await storage.getFilterLalamoveQuotations();
    expect(kept.map(({ shop_id }) => shop_id)).toEqual([1]);
  });

  it('are forgotten when they are over, and never kept when there was none', async () => {
    await storage.setLalamoveQuotation(quote(1, home, 20, 0));
    expect(await storage.getLalamoveQuotation(1)).toBeUndefined();
    expect(await storage.setLalamoveQuotation({ ...quote(2), status: 'failed' })).toBe(false);
    await Promise.all([storage.setLalamoveQuotation(quote(3)), storage.setLalamoveQuotation(quote(4))]);
    expect((await storage.getLalamoveQuotations())?.map(({ shop_id }) => shop_id)).toEqual([3, 4]);
  });
});
