import { describe, expect, it } from 'vitest';
import { onTheClock } from './dates';
import { nextOpening, salesState, type Schedule } from './hours';
import type { WeekRow } from './records';

const shop = (from: string, to: string, more: Partial<Schedule> = {}): Schedule => ({
  timezone: 'Asia/Ho_Chi_Minh',
  holiday: false,
  disabled_delivery: false,
  sales_time_start_static: onTheClock(from),
  sales_time_end_static: onTheClock(to),
  delivery_time_start_static: onTheClock(from),
  delivery_time_end_static: onTheClock(to),
  break_time_start_static: onTheClock('00:00'),
  break_time_end_static: onTheClock('00:00'),
  holiday_start_static: null,
  holiday_end_static: null,
  weekly_holiday: '',
  weekly_holiday_weeks: '',
  sale_time_weeks: [],
  delivery_time_weeks: [],
  break_time_weeks: [],
  ...more,
});

const week = (day: number, from: string, to: string): WeekRow => ({
  type: 'sale',
  day_week: day,
  start_time_static: onTheClock(from),
  end_time_static: onTheClock(to),
  timezone: '',
});

// 10 June 2026 is a Wednesday, the second one of its month.
const wednesday = (time: string) => new Date(`2026-06-10T${time}:00+07:00`);
const lunchBreak = { break_time_start_static: onTheClock('14:00'), break_time_end_static: onTheClock('16:00') };

describe('a shop is open or not', () => {
  it.each([
    ['before the door opens', shop('10:00', '22:00'), '09:59', 'closed'],
    ['from its first minute', shop('10:00', '22:00'), '10:00', 'open'],
    ['not in its last minute', shop('10:00', '22:00'), '22:00', 'closed'],
    ['before midnight of a night shop', shop('17:00', '02:00'), '23:30', 'open'],
    ['after midnight of a night shop', shop('17:00', '02:00'), '01:59', 'open'],
    ['when the night is over', shop('17:00', '02:00'), '02:00', 'closed'],
    ['all day with equal times', shop('08:00', '08:00'), '03:00', 'open'],
    ['in its break', shop('10:00', '22:00', lunchBreak), '15:00', 'break'],
    ['after its break', shop('10:00', '22:00', lunchBreak), '16:00', 'open'],
    ['closed by hand', shop('00:00', '00:00', { holiday: true }), '12:00', 'holiday'],
    ['on its weekly day off', shop('10:00', '22:00', { weekly_holiday: '2,6' }), '12:00', 'holiday'],
    [
      'when that day off is another week of the month',
      shop('10:00', '22:00', { weekly_holiday: '2', weekly_holiday_weeks: '1,3' }),
      '12:00',
      'open',
    ],
    ['after midnight into its day off', shop('17:00', '02:00', { weekly_holiday: '2' }), '01:00', 'open'],
    [
      'in its holidays',
      shop('10:00', '22:00', {
        holiday_start_static: '2026-06-08 00:00:00',
        holiday_end_static: '2026-06-10 00:00:00',
      }),
      '12:00',
      'holiday',
    ],
    [
      'by the row of this weekday',
      shop('10:00', '22:00', { sale_time_weeks: [week(2, '15:00', '20:00')] }),
      '12:00',
      'closed',
    ],
    [
      'whatever other weekdays say',
      shop('10:00', '22:00', { sale_time_weeks: [week(3, '15:00', '20:00')] }),
      '12:00',
      'open',
    ],
    ['by its own clock', shop('10:00', '22:00', { timezone: 'Asia/Seoul' }), '08:30', 'open'],
    ['in Da Nang when its zone is unknown', shop('10:00', '22:00', { timezone: 'Nowhere/At_All' }), '10:30', 'open'],
  ])('%s', (_, schedule, time, state) => {
    expect(salesState(schedule, wednesday(time))).toBe(state);
  });

  it.each([
    ['later today', shop('10:00', '22:00'), '08:00', '2026-06-10T10:00:00+07:00'],
    ['tomorrow', shop('10:00', '22:00'), '22:30', '2026-06-11T10:00:00+07:00'],
    ['when the break ends', shop('10:00', '22:00', lunchBreak), '14:30', '2026-06-10T16:00:00+07:00'],
    ['after its days off', shop('10:00', '22:00', { weekly_holiday: '2,3,4' }), '12:00', '2026-06-13T10:00:00+07:00'],
    ['never, closed by hand', shop('10:00', '22:00', { holiday: true }), '12:00', undefined],
  ])('opens next %s', (_, schedule, time, next) => {
    expect(nextOpening(schedule, wednesday(time))).toEqual(next && new Date(next));
  });
});
