import { TestBed } from '@angular/core/testing';
import { provideRouter } from '@angular/router';
import { provideTranslateService } from '@ngx-translate/core';
import { Subject } from 'rxjs';

import { ChartService } from './chart-service';
import { HomeStatistics } from './home-statistics';
import { ShopStatistics } from './shop-statistics';
import { ShopStatisticsService } from './shop-statistics-service';

const answer = (likes: number): ShopStatistics => ({
  shop_view: [],
  shop_transaction: [],
  shop_sale: [],
  shop_category_transaction: [{ id: 1, name: 'Phở', delivery_sum: 1200, question_sum: 34, grab_sum: 56 }],
  shop_like: [
    { id: 1, name: 'Phở', shop_like_sum: likes, shop_product_like_sum: 78 },
    { id: 2, name: 'Bún', shop_like_sum: 5 },
  ],
  feedback: { start: '2026-05-01', end: '2026-05-31', data: [] },
});

describe('the statistics of the owner home', () => {
  let scroll = (..._shares: number[]) => {};
  let watched: Element[] = [];
  const requests: { query: unknown; answer: Subject<ShopStatistics> }[] = [];

  const open = async () => {
    requests.length = 0;
    watched = [];
    const getAll = (query: unknown) => requests[requests.push({ query, answer: new Subject() }) - 1].answer;
    TestBed.configureTestingModule({
      providers: [
        provideRouter([]),
        provideTranslateService(),
        { provide: ChartService, useValue: {} },
        { provide: ShopStatisticsService, useValue: { getAll } },
      ],
    });
    const fixture = TestBed.createComponent(HomeStatistics);
    const ask = async (filter_shop: string) => {
      fixture.componentRef.setInput('query', { filter_shop });
      await fixture.whenStable();
    };
    await ask('');
    const say = async (request: number, likes: number) => {
      requests[request].answer.next(answer(likes));
      await fixture.whenStable();
    };
    return { fixture, ask, say, element: fixture.nativeElement as HTMLElement };
  };
  const figuresOf = (element: HTMLElement) => [...element.querySelectorAll('a strong')].map((one) => one.textContent);

  beforeEach(() =>
    vi.stubGlobal(
      'IntersectionObserver',
      class {
        constructor(seen: (entries: unknown[]) => void) {
          scroll = (...shares) => seen(shares.map((intersectionRatio) => ({ intersectionRatio })));
        }
        observe(one: Element) {
          watched.push(one);
        }
        disconnect() {}
      },
    ),
  );
  afterEach(() => void vi.unstubAllGlobals());

  it('loads the figures once somebody sees a card, and again only for another filter', async () => {
    const { ask, element } = await open();
    expect(element.querySelector('app-shop-figures')!.contains(watched[0])).toBe(true);
    scroll(0);
    scroll(0.8);
    expect(requests).toHaveLength(0);
    scroll(0.8, 0.9);
    scroll(0);
    scroll(1);
    expect(requests).toHaveLength(1);
    await ask('12,7');
    expect(requests.map(({ query }) => query)).toEqual([{ filter_shop: '' }, { filter_shop: '12,7' }]);
  });

  it('shows the newest answer, and 0 where nothing was counted', async () => {
    const { ask, say, element } = await open();
    scroll(1);
    await ask('2');
    await say(1, 22);
    await say(0, 11);
    expect(figuresOf(element)).toEqual(['1,200', '34', '0', '56', '22', '78']);
    expect(element.textContent).not.toContain('2026-05-01');
  });

  it('keeps the chosen shop over a reload, and asks again after a failure when it is told to', async () => {
    const { fixture, ask, say, element } = await open();
    scroll(1);
    await say(0, 11);
    [...element.querySelectorAll('button')].at(-1)!.click();
    await ask('2');
    requests[1].answer.error('down');
    await fixture.whenStable();
    scroll(1);
    expect(requests).toHaveLength(2);
    element.querySelector<HTMLElement>('app-empty button')!.click();
    await say(2, 33);
    expect(figuresOf(element).slice(4)).toEqual(['5', '0']);
  });
});
