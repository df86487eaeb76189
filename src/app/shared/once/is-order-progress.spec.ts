import { isOrderProgress } from './is-order-progress';

const now = new Date('2024-05-01T12:00:00').getTime();
const hours = (count: number) => now + count * 3_600_000;
const date = (count: number) => new Date(hours(count)).toISOString();

describe('isOrderProgress', () => {
  it.each([
    ['neither placed nor reserved', {}, false],
    ['placed two hours ago', { timestamp: hours(-2) }, true],
    ['placed three hours ago to the second', { timestamp: hours(-3) }, false],
    ['placed yesterday for tomorrow', { timestamp: hours(-24), reservation_date: date(24) }, true],
    ['reserved for four hours ago', { timestamp: hours(-24), reservation_date: date(-4) }, false],
    ['reserved for four hours ago, placed just now', { timestamp: hours(-0.5), reservation_date: date(-4) }, true],
  ])('of an order that was %s, %o, is %s', (_what, order, progress) => {
    expect(isOrderProgress(order, now)).toBe(progress);
  });
});
