import { TestBed } from '@angular/core/testing';
import { ActivatedRoute, convertToParamMap } from '@angular/router';
import { provideIonicAngular } from '@ionic/angular/provide';
import { provideTranslateService } from '@ngx-translate/core';
import { of } from 'rxjs';

import { provideShell } from '../../../../testing/fake-shell';
import { OrderItemsPage } from './order-items-page';
import { ShopStatisticsService } from './shop-statistics-service';

it('begins with the period of its address, and asks for the last one of several taps', async () => {
  const orderItems = vi.fn((_: Record<string, string>) => of({ data: [{ product: { name: 'Phở' } }], total: 1 }));
  const snapshot = {
    paramMap: convertToParamMap({ period: 'week' }),
    queryParamMap: convertToParamMap({ searchText: 'ph' }),
  };
  TestBed.configureTestingModule({
    providers: [
      provideIonicAngular(),
      provideShell('browser'),
      provideTranslateService(),
      { provide: ActivatedRoute, useValue: { snapshot } },
      { provide: ShopStatisticsService, useValue: { orderItems } },
    ],
  });
  const fixture = TestBed.createComponent(OrderItemsPage);
  await fixture.whenStable();
  const chips = [...(fixture.nativeElement as HTMLElement).querySelectorAll<HTMLElement>('.chip')];
  expect(chips.findIndex((chip) => chip.ariaSelected === 'true')).toBe(2);

  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval', 'Date'] });
  chips[0].click();
  await vi.advanceTimersByTimeAsync(200);
  chips[3].click();
  await vi.advanceTimersByTimeAsync(300);
  chips[3].click();
  await vi.advanceTimersByTimeAsync(300);
  const asked = (filter_period: string) => [{ page: '1', search_text: 'ph', filter_period }];
  expect(orderItems.mock.calls).toEqual([asked('week'), asked('month'), asked('month')]);
  vi.useRealTimers();
});
