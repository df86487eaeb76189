import { periodEventChart } from './period-event-chart';

it('puts the running period first, in blue, with a colour for each bar and one for a line', () => {
  const event = { today_hour: [1], yesterday_hour: [2], week_day: [3], sub_week_day: [4] };
  const { day_data, week_data } = periodEventChart(event, (key) => `${key}!`);
  const shown = [...day_data.datasets, ...week_data.datasets].map(({ label, data, borderColor }) => [
    label,
    data[0],
    borderColor[0],
    borderColor.length,
  ]);
  expect(shown).toEqual([
    ['오늘!', 1, 'rgb(61,90,215)', 1],
    ['어제!', 2, 'rgb(185,184,186)', 1],
    ['이번주!', 3, 'rgb(61,90,215)', 7],
    ['지난주!', 4, 'rgb(185,184,186)', 7],
  ]);
  expect(day_data.labels).toHaveLength(24);
  expect(day_data.labels[23]).toBe('23');
  expect(week_data.labels.join('')).toBe('월!화!수!목!금!토!일|요일!');
});
