import { formatDate, readDate } from './date';

describe('dates', () => {
  const at = new Date(2024, 2, 5, 14, 7, 9);

  it.each([
    ['2024-03-05 14:07:09', at],
    ['2024-03-05T14:07:09.123', at],
    [at.toISOString(), at],
    ['2024-03-05T14:07:09+0900', new Date(Date.UTC(2024, 2, 5, 5, 7, 9))],
    ['2024-03-05T14:07-03:30', new Date(Date.UTC(2024, 2, 5, 17, 37))],
    // A day without a time is local, not UTC.
    ['2024-03-05', new Date(2024, 2, 5)],
    [at.getTime(), at],
    // `new Date()` would take these for dates.
    ['상점 1', undefined],
    ['2024-13-01', undefined],
    ['12', undefined],
    [null, undefined],
    [NaN, undefined],
  ])('reads %s', (value, date) => {
    expect(readDate(value)).toEqual(date);
  });

  it.each([
    ['YYYY-MM-DD hh:mm A', 'en', '2024-03-05 02:07 PM'],
    ['yyyy-MM-dd HH:mm:ss', 'en', '2024-03-05 14:07:09'],
    ['M-DD H:mm', 'en', '3-05 14:07'],
    ['MMM D', 'en', 'Mar 5'],
    ['D MMM', 'vi', '5 thg 3'],
    ['LLL', 'th', '5 มีนาคม 2024 เวลา 14:07'],
    ['MMM D', '', 'Mar 5'],
  ])('writes %s in "%s"', (format, locale, text) => {
    expect(formatDate(at, format, locale)).toBe(text);
    expect(formatDate(new Date(1e18), format, locale)).toBe('');
  });
});
