import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { firstValueFrom } from 'rxjs';

import { environment } from '../environment';
import { HomeService } from './home-service';
import { ShopService } from './shop-service';

describe('the market', () => {
  beforeEach(() => TestBed.configureTestingModule({ providers: [provideHttpClient(), provideHttpClientTesting()] }));

  it.each(['data', 'shops'])('finds the shops of a list under "%s"', async (name) => {
    const answer = firstValueFrom(TestBed.inject(ShopService).getAll({ page: '1' }));
    TestBed.inject(HttpTestingController)
      .expectOne(`${environment.apiUrl}/shops?page=1`)
      .flush({ [name]: [{ id: 4 }], total: 7 });
    expect(await answer).toEqual({ data: [{ id: 4 }], total: 7 });
  });

  it('saves a shop as the backend keeps it, also when converted twice', () => {
    const shops = TestBed.inject(ShopService);
    const form = {
      name: 'Pho 24',
      sales_time_start_static: '2019-01-01T09:30:00',
      sales_time_end_static: new Date(2019, 0, 1, 22, 0),
      holiday_start_static: '',
      partner_end_at_static: null,
      toggle_disabled_delivery: true,
      toggle_holiday: true,
      toggle_disabled_chat: true,
      toggle_disabled_reservation: false,
      payment_methods: ['meet-cash', 'bank-transfer'],
      hygiene: [],
      lang: 'ko,en',
      weekly_holiday: null,
      sale_time_weeks: [{ week: 1, start_time_static: '2019-01-01 10:00', end_time_static: null }],
      delivery_time_weeks: [],
      break_time_weeks: [],
    };
    const once = structuredClone(shops.transForm(form));
    expect(once).toMatchObject({
      name: 'Pho 24',
      sales_time_start: '2019-01-01 09:30:00',
      sales_time_end: '2019-01-01 22:00:00',
      holiday_start: null,
      holiday_end: null,
      partner_end_at: null,
      disabled_delivery: false,
      holiday: false,
      disabled_chat: false,
      disabled_reservation: true,
      payment_methods: 'meet-cash,bank-transfer',
      hygiene: '',
      lang: 'ko,en',
      weekly_holiday: null,
      sale_time_weeks: [{ week: 1, start_time: '2019-01-01 10:00:00', end_time: null }],
    });
    expect(shops.transForm(form)).toEqual(once);
  });

  it('learns its service areas once, and asks again only after a failure', () => {
    const home = TestBed.inject(HomeService);
    const backend = TestBed.inject(HttpTestingController);
    const url = `${environment.apiUrl}/service-areas-public`;
    home.initServiceArea();
    backend.expectOne(url).flush(null, { status: 503, statusText: 'Down' });
    expect(home.serviceAreas()).toEqual([]);
    home.initServiceArea();
    backend.expectOne(url).flush([{ name: 'Da Nang', children: [] }]);
    home.initServiceArea();
    backend.expectNone(url);
    expect(home.serviceAreas()).toMatchObject([{ name: 'Da Nang' }]);
  });
});
