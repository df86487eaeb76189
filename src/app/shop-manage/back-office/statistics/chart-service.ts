import { Injectable } from '@angular/core';
import type { ChartOptions } from 'chart.js';

const dashed = { display: false, dash: [3, 4] };
const noFill = 'rgba(255, 255, 255, 0)';

const lineColors = (color: string, hover: string) => ({
  backgroundColor: noFill,
  borderColor: color,
  pointBackgroundColor: color,
  pointBorderColor: '#ffffff',
  pointHoverBackgroundColor: hover,
  pointHoverBorderColor: hover,
});

/** How charts look. Each call makes a new record, since a chart keeps the one that it is given. */
@Injectable({ providedIn: 'root' })
export class ChartService {
  /** The code that draws; it comes with the first chart. */
  readonly kit = () => import('./chart-kit');

  lineChartOptions = (): ChartOptions => ({
    interaction: { mode: 'index', intersect: false },
    plugins: { legend: { display: true } },
    scales: {
      x: { grid: { display: false } },
      y: { beginAtZero: true, ticks: { display: true, padding: 5 }, grid: { display: true } },
    },
  });

  barChartOptions = (): ChartOptions => ({
    responsive: true,
    maintainAspectRatio: false,
    scales: {
      x: { display: true, ticks: { padding: 10 }, grid: { display: true } },
      y: { display: true, beginAtZero: true, ticks: { padding: 5 }, grid: { display: true } },
    },
  });

  lineChartOptionsV3 = (): ChartOptions => ({
    responsive: true,
    maintainAspectRatio: false,
    hover: { mode: 'nearest', intersect: true },
    plugins: { tooltip: { mode: 'index', intersect: false } },
    scales: {
      x: { grid: { display: false }, ticks: { color: '#77838f', font: { size: 13 }, padding: 10 } },
      y: {
        border: dashed,
        grid: { drawTicks: false, lineWidth: 1 },
        ticks: { color: '#77838f', font: { size: 13 }, padding: 10, stepSize: 20 },
      },
    },
  });

  barChartOptionsV3 = (): ChartOptions => ({
    responsive: true,
    maintainAspectRatio: false,
    scales: {
      x: {
        display: true,
        title: { display: false, text: 'Month' },
        grid: { display: false },
        ticks: { font: { size: 13 }, padding: 10 },
      },
      y: {
        display: true,
        beginAtZero: true,
        title: { display: false, text: 'Value' },
        border: dashed,
        grid: { drawTicks: false, offset: false, lineWidth: 1 },
        ticks: { font: { size: 13 }, padding: 10, stepSize: 100 },
      },
    },
  });

  appEventDayChartColors = () => [
    lineColors('#05c9a7', 'rgba(0, 201, 167, 0.1)'),
    lineColors('#ededed', 'rgba(63, 135, 245, 0.15)'),
    lineColors('#3f87f5', 'rgba(63, 135, 245, 0.15)'),
  ];

  appEventWeekChartColors = () => [
    { backgroundColor: '#3f87f5', borderWidth: 0 },
    { backgroundColor: 'rgba(63, 135, 245, 0.15)', borderWidth: 0 },
  ];
}
