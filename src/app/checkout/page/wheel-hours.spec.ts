import { atOfferedHour, hoursOf, nearestTime } from './wheel-hours';

it.each([
  ['as wanted', '2026-05-01T12:00', '2026-05-01T12:00'],
  ['at the next half hour', '2026-05-01T12:10', '2026-05-01T12:30'],
  ['before the shop closes', '2026-05-01T23:00', '2026-05-01T21:30'],
  ['when it opens', '2026-05-02T06:00', '2026-05-02T10:00'],
  ['not in the past', '2026-05-01T08:00', '2026-05-01T11:30'],
])('the wheel starts %s', (_, wanted, start) => {
  const hours = { 20260501: [10, 11, 12, 20, 21], 20260502: '10,11' };
  expect(nearestTime(wanted, '2026-05-01T11:20', hours)).toBe(start);
  expect(nearestTime('2026-05-01T23:00', '2026-05-01T21:40', hours)).toBe('2026-05-02T10:00');
});

it.each([
  ['stays where the day has that hour', '2026-05-01T12:30:00', '2026-05-01T12:30:00'],
  ['goes to the nearest hour of the day', '2026-05-01T21:30:00', '2026-05-01T20:30:00'],
  ['stays where the day has none', '2026-05-02T12:30:00', '2026-05-02T12:30:00'],
])('the wheel %s', (_, told, taken) => {
  expect(atOfferedHour(told, { 20260501: [10, 11, 12, 20] })).toBe(taken);
  expect(atOfferedHour(told)).toBe(told);
});

it.each([
  ['10,11.00', [10, 11]],
  ['10:00,11:00', [10, 11]],
  [0, [0]],
  // Nothing in a list as text, or in a list made of that: not midnight.
  ['', []],
  [[''] as unknown as number[], []],
])('a day with %j offers %j', (hours, offered) => {
  expect(hoursOf('2026-05-01T12:30', { 20260501: hours })).toEqual(offered);
});
