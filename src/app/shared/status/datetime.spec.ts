import { Datetime } from './datetime';

describe('Datetime', () => {
  const datetime = new Datetime();
  const now = new Date(2024, 4, 1, 12).getTime();
  const ago = (seconds: number) => now - seconds * 1000;
  const minutes = (count: number) => count * 60;

  beforeEach(() => vi.useFakeTimers({ now }));
  afterEach(() => vi.useRealTimers());

  it.each([
    ['a review just in time', () => datetime.isReview(ago(259199)), true],
    ['a review too late', () => datetime.isReview(ago(259200)), false],
    ['a review of nothing', () => datetime.isReview(undefined), false],
    ['a new order', () => datetime.newLabel(ago(3599)), '신규'],
    ['an order of an hour', () => datetime.newLabel(ago(3600)), ''],
    ['the buyer of a fresh order', () => datetime.isHourInAgoDate(3, '2024-05-01 09:00:01'), true],
    ['the buyer of an old order', () => datetime.isHourInAgoDate(3, '2024-05-01 09:00:00'), false],
    ['no time at all', () => [datetime.isHourInAgo(1, 'x'), datetime.isHourInAgo(1, 0)], [true, false]],
    ['75 minutes left', () => datetime.formatedLessTimer(ago(-minutes(75))), '75:00'],
    ['75 minutes left, in hours', () => datetime.formatedLessTimer(ago(-minutes(75)), ['hours', 'minutes']), '01:15'],
    ['a passed time', () => datetime.formatedLessTimer(ago(1)), '00:00'],
    ['75 minutes and 5 seconds gone', () => datetime.formatedTimer(ago(minutes(75) + 5)), '75:05'],
    ['a time to come', () => datetime.formatedTimer(ago(-minutes(90))), '01:30'],
  ])('tells how it stands with %s', (_what, ask, answer) => {
    expect(ask()).toEqual(answer);
  });
});
