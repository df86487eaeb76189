import { ChangeDetectionStrategy, Component } from '@angular/core';

import { SalesChart } from '@/shop-manage/back-office/statistics/sales-chart';
import { SalesChartData } from '@/shop-manage/back-office/statistics/shop-statistics';

import { Piece } from './piece';

const line = (label: string, color: string, data: number[]) => ({
  label,
  data,
  borderColor: color,
  backgroundColor: `${color}33`,
  fill: true,
});
const upTo = (count: number, first = 0) => Array.from({ length: count }, (_, i) => String(i + first));
const wave = (count: number, height: number) =>
  upTo(count).map((_, i) => Math.max(0, Math.round(height * Math.sin(i / 3))));
const sum = (data: number[]) => data.reduce((a, b) => a + b, 0);

function figures(height: number, days = 31): SalesChartData {
  const today = wave(24, height);
  const weekdays = wave(7, height * 6);
  const month = wave(days, height * 6);
  return {
    hour_of_day_labels: upTo(24),
    hour_of_day_values: [line('Today', '#0b6e7a', today), line('Yesterday', '#716760', wave(24, height * 0.8))],
    hour_of_day_sum: sum(today),
    hour_of_yesterday_sum: sum(wave(24, height * 0.8)),
    hour_of_sub_week_sum: sum(weekdays),
    day_of_week_labels: ['Mon', 'Tue', 'Wed', 'Thu', 'Fri', 'Sat', 'Sun'],
    day_of_week_values: [line('This week', '#2563c9', weekdays), line('Last week', '#716760', wave(7, height * 5))],
    day_of_to_week_sum: sum(weekdays),
    day_of_sub_week_sum: sum(wave(7, height * 5)),
    day_of_month_labels: upTo(days, 1),
    day_of_month_values: [line('This month', '#0b6e7a', month), line('Last month', '#716760', wave(days, height * 5))],
    day_of_to_month_sum: sum(month),
    day_of_sub_month_sum: sum(wave(days, height * 5)),
  };
}

@Component({
  selector: 'app-charts-section',
  imports: [Piece, SalesChart],
  template: `
    <app-piece name="Amounts in dong"><app-sales-chart currency="VND" [chartData]="amounts" /></app-piece>
    <app-piece name="Nothing sold"><app-sales-chart [chartData]="nothing" /></app-piece>
    <app-piece name="The first day of a month"><app-sales-chart [chartData]="first" /></app-piece>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ChartsSection {
  protected readonly amounts = figures(1450);
  protected readonly nothing = figures(0);
  protected readonly first = { ...figures(3, 1), day_of_month_values: [line('This month', '#0b6e7a', [3])] };
}
