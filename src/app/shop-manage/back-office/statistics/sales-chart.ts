import { DecimalPipe } from '@angular/common';
import {
  ChangeDetectionStrategy,
  Component,
  ElementRef,
  afterRenderEffect,
  computed,
  inject,
  input,
  signal,
  viewChild,
} from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import type { ChartConfiguration } from 'chart.js';

import { ChartService } from './chart-service';
import { SalesChartData } from './shop-statistics';

type View = 'day_hour' | 'week_day' | 'month_day';

const views: { id: View; text: string }[] = [
  { id: 'day_hour', text: '일간' },
  { id: 'week_day', text: '주간' },
  { id: 'month_day', text: '월간' },
];

/** A shop's figures by hour, weekday or day of the month: the totals, and the chart behind them. */
@Component({
  selector: 'app-sales-chart',
  imports: [DecimalPipe, TranslatePipe],
  template: `
    <div class="segments" role="tablist">
      @for (one of views; track one.id) {
        <button type="button" role="tab" [attr.aria-selected]="view() === one.id" (click)="view.set(one.id)">
          {{ one.text | translate }}
        </button>
      }
    </div>
    <p>
      @for (total of totals(); track total.of) {
        @if (!$first) {
          <i aria-hidden="true">|</i>
        }
        <strong [class]="total.color">
          <span class="only-heard">{{ total.of | translate }}</span>
          {{ total.sum ?? 0 | number }}{{ currency() === 'VND' ? 'K' : '' }}
        </strong>
      }
    </p>
    <div class="surface"><canvas #surface aria-hidden="true"></canvas></div>
  `,
  styleUrl: './sales-chart.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SalesChart {
  private readonly chartService = inject(ChartService);

  readonly chartData = input.required<SalesChartData>();
  readonly currency = input<string>();
  protected readonly views = views;
  protected readonly view = signal<View>('day_hour');
  private readonly surface = viewChild.required<ElementRef<HTMLCanvasElement>>('surface');

  protected readonly totals = computed(() => {
    const data = this.chartData();
    switch (this.view()) {
      case 'day_hour':
        return [
          { of: '오늘', sum: data.hour_of_day_sum, color: 'cyan' },
          { of: '어제', sum: data.hour_of_yesterday_sum, color: 'medium' },
          { of: '지난주', sum: data.hour_of_sub_week_sum, color: 'blue' },
        ];
      case 'week_day':
        return [
          { of: '이번주', sum: data.day_of_to_week_sum, color: 'blue' },
          { of: '지난주', sum: data.day_of_sub_week_sum, color: 'medium' },
        ];
      case 'month_day':
        return [
          { of: '이번달', sum: data.day_of_to_month_sum, color: 'cyan' },
          { of: '지난달', sum: data.day_of_sub_month_sum, color: 'medium' },
        ];
    }
  });

  constructor() {
    afterRenderEffect((onCleanup) => {
      const surface = this.surface().nativeElement;
      const configuration = this.configuration();
      onCleanup(this.draw(surface, configuration));
    });
  }

  private configuration(): ChartConfiguration {
    const data = this.chartData();
    switch (this.view()) {
      case 'day_hour':
        return {
          type: 'line',
          data: { labels: data.hour_of_day_labels, datasets: data.hour_of_day_values ?? [] },
          options: this.chartService.lineChartOptions(),
        };
      case 'week_day':
        return {
          type: 'bar',
          data: { labels: data.day_of_week_labels, datasets: data.day_of_week_values ?? [] },
          options: this.chartService.barChartOptions(),
        };
      case 'month_day':
        return {
          type: 'line',
          data: { labels: data.day_of_month_labels, datasets: data.day_of_month_values ?? [] },
          options: this.chartService.lineChartOptions(),
        };
    }
  }

  /** Draws a little later, since people tap through the views. What it returns takes the chart away, drawn or not. */
  private draw(surface: HTMLCanvasElement, configuration: ChartConfiguration): () => void {
    let chart: { destroy(): void } | undefined;
    let isGone = false;
    // Offline the chart's code may be missing: then only the totals show.
    const coming = this.chartService.kit().catch(() => undefined);
    const timer = setTimeout(async () => {
      const kit = await coming;
      if (!isGone) chart = kit?.drawChart(surface, configuration);
    }, 300);
    return () => {
      isGone = true;
      clearTimeout(timer);
      chart?.destroy();
    };
  }
}
