/** What happened by hour of the day and by weekday, Monday first, beside the period before. */
export interface PeriodEvent {
  today_hour: number[];
  yesterday_hour: number[];
  week_day: number[];
  sub_week_day: number[];
}

export interface PeriodDataset {
  label: string;
  data: number[];
  fill: boolean;
  backgroundColor: string[];
  borderColor: string[];
  borderWidth: number;
}

export interface PeriodEventChartData {
  day_data: { labels: string[]; datasets: PeriodDataset[] };
  week_data: { labels: string[]; datasets: PeriodDataset[] };
}

const hours = Array.from({ length: 24 }, (_, hour) => String(hour));
const weekdays = ['월', '화', '수', '목', '금', '토', '일|요일'];
const blue = '61,90,215';
const grey = '185,184,186';

/** A line takes one colour; bars take one each. */
const dataset = (label: string, data: number[], color: string, parts: number): PeriodDataset => ({
  label,
  data,
  fill: true,
  backgroundColor: Array.from({ length: parts }, () => `rgb(${color}, 0.2)`),
  borderColor: Array.from({ length: parts }, () => `rgb(${color})`),
  borderWidth: 1,
});

export const periodEventChart = (event: PeriodEvent, text: (key: string) => string): PeriodEventChartData => ({
  day_data: {
    labels: [...hours],
    datasets: [dataset(text('오늘'), event.today_hour, blue, 1), dataset(text('어제'), event.yesterday_hour, grey, 1)],
  },
  week_data: {
    labels: weekdays.map(text),
    datasets: [dataset(text('이번주'), event.week_day, blue, 7), dataset(text('지난주'), event.sub_week_day, grey, 7)],
  },
});
