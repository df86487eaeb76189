import {
  BarController,
  BarElement,
  CategoryScale,
  Chart,
  ChartConfiguration,
  Filler,
  Legend,
  LineController,
  LineElement,
  LinearScale,
  PointElement,
  Tooltip,
} from 'chart.js';

Chart.register(
  BarController,
  BarElement,
  CategoryScale,
  Filler,
  Legend,
  LineController,
  LineElement,
  LinearScale,
  PointElement,
  Tooltip,
);

const { defaults } = Chart;
defaults.set('animation', { duration: matchMedia('(prefers-reduced-motion: reduce)').matches ? 0 : 400 });
defaults.locale = 'en-US';
defaults.maintainAspectRatio = false;
defaults.elements.line.borderWidth = 1;
defaults.elements.bar.borderWidth = 1;
// A curve must not swing below zero between two hours without a sale.
defaults.elements.line.cubicInterpolationMode = 'monotone';
defaults.elements.point.radius = 2;
defaults.elements.point.hitRadius = 12;
defaults.scales.linear.ticks.precision = 0;
defaults.scales.category.ticks.maxRotation = 0;
defaults.plugins.legend.labels.boxWidth = 12;

/** Draws with the letters and colours of the page around the surface, in the size that its reader has chosen. */
export function drawChart(surface: HTMLCanvasElement, configuration: ChartConfiguration): Chart {
  const style = getComputedStyle(surface);
  const size = parseFloat(style.fontSize);
  defaults.font.family = style.fontFamily;
  defaults.font.size = size - 2;
  defaults.plugins.legend.labels.font = { size };
  defaults.color = style.color;
  defaults.borderColor = style.borderColor;
  return new Chart(surface, configuration);
}
