import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';

import { ChartService } from './chart-service';
import { SalesChart } from './sales-chart';

const data = {
  hour_of_day_sum: 12900,
  hour_of_yesterday_sum: 11000,
  day_of_to_week_sum: 74000,
  day_of_sub_week_sum: 81000,
  day_of_to_month_sum: 310000,
  day_of_sub_month_sum: 290000,
  day_of_week_labels: ['Mon'],
  day_of_month_labels: ['1'],
};

describe('the sales chart', () => {
  const drawn: string[] = [];
  const standing = new Set<string>();

  const open = async (currency?: string) => {
    drawn.length = 0;
    standing.clear();
    const drawChart = (_: unknown, { type, data: { labels } }: { type: string; data: { labels?: string[] } }) => {
      const name = `${type} ${labels?.join() ?? ''}`;
      // As the real kit does for a surface that still has a chart.
      if (standing.size) throw new Error(`${name} over ${[...standing].join()}`);
      standing.add(name);
      drawn.push(name);
      return { destroy: () => standing.delete(name) };
    };
    TestBed.configureTestingModule({
      providers: [
        provideTranslateService(),
        { provide: ChartService, useValue: Object.assign(new ChartService(), { kit: async () => ({ drawChart }) }) },
      ],
    });
    const fixture = TestBed.createComponent(SalesChart);
    fixture.componentRef.setInput('chartData', data);
    fixture.componentRef.setInput('currency', currency);
    await fixture.whenStable();
    const element = fixture.nativeElement as HTMLElement;
    const choose = async (view: number) => {
      element.querySelectorAll('button')[view].click();
      await vi.advanceTimersByTimeAsync(0);
    };
    return { fixture, element, choose };
  };

  beforeEach(() => void vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] }));
  afterEach(() => void vi.useRealTimers());

  it('keeps one chart on its surface, however fast somebody goes through the views', async () => {
    const { fixture, choose } = await open();
    await vi.advanceTimersByTimeAsync(300);
    await choose(1);
    await vi.advanceTimersByTimeAsync(200);
    await choose(2);
    await choose(1);
    await vi.advanceTimersByTimeAsync(299);
    expect(standing.size).toBe(0);
    await vi.advanceTimersByTimeAsync(1);
    expect(drawn).toEqual(['line ', 'bar Mon']);

    await choose(2);
    fixture.destroy();
    await vi.advanceTimersByTimeAsync(1000);
    expect(drawn).toHaveLength(2);
    expect(standing.size).toBe(0);
  });

  it.each([
    ['VND', 0, ['12,900K', '11,000K', '0K']],
    ['KRW', 0, ['12,900', '11,000', '0']],
    [undefined, 1, ['74,000', '81,000']],
    [undefined, 2, ['310,000', '290,000']],
  ])('writes the totals of %s in view %i as %o', async (currency, view, totals) => {
    const { element, choose } = await open(currency);
    await choose(view);
    const texts = [...element.querySelectorAll('strong')].map((total) => total.lastChild!.textContent!.trim());
    expect(texts).toEqual(totals);
  });
});
