import { TestBed } from '@angular/core/testing';

import { formatDate } from '@/core/format/date';

import { provideTextsIn } from '../../../testing/texts';
import { CountTransform } from './count-transform';
import { DateToDayPipe } from './date-to-day';
import { SecondToMinuteTextPipe, TimeAvgTextPipe, TranslateEtcPipe } from './minutes';
import { TimeAgoPipe } from './time-ago';

it.each([
  ['LLLS', 'ko', '3월 5일 14:07'],
  ['LLLS', 'zh', '3月5日 14:07'],
  ['LLLS', 'ja', '3月5日 14:07'],
  ['LLLS', 'en', 'Mar 5 14:07'],
  ['LLLS', 'de', '5. März 2024 um 14:07'],
  ['M-DD H:mm', 'en', '3-05 14:07'],
])('writes a day as %s in %s', (format, locale, text) => {
  expect(new DateToDayPipe().transform('2024-03-05 14:07:00', '', format, locale)).toBe(text);
});

it('leaves what is no date', () => {
  const pipe = new DateToDayPipe();
  expect(pipe.transform('soon')).toBe('soon');
  expect(pipe.transform('soon', 'No date')).toBe('No date');
  expect(pipe.transform(null)).toBe('');
  expect(pipe.transform(undefined)).toBe(formatDate(new Date(), 'YYYY-MM-DD'));
});

it('tells a moment by the clock, and older ones with their day', () => {
  const pipe = new TimeAgoPipe();
  const before = (minutes: number) => Date.now() - minutes * 60_000;
  const recent = before(10);
  expect(pipe.transform(Math.floor(recent / 1000))).toBe(formatDate(new Date(recent), 'HH:mm'));
  expect(pipe.transform(before(3 * 1440))).toMatch(/^\d\d-\d\d \d\d:\d\d$/);
  expect(pipe.transform(before(-5))).toMatch(/^\d\d:\d\d$/);
  expect(pipe.transform(before(1), 'MM-dd')).toMatch(/^\d\d-\d\d$/);
  expect([0, '1700000000', null, undefined].map((value) => pipe.transform(value))).toEqual(['', '', '', '']);
});

it('rounds durations to minutes', () => {
  TestBed.configureTestingModule({
    providers: [provideTextsIn('en'), SecondToMinuteTextPipe, TimeAvgTextPipe, TranslateEtcPipe],
  });
  const minutes = TestBed.inject(SecondToMinuteTextPipe);
  expect([45, 150, 0].map((seconds) => minutes.transform(seconds))).toEqual(['1min.', '2min.', 'No information']);
  const average = TestBed.inject(TimeAvgTextPipe);
  expect(average.transform(100)).toBe('2 min.');
  expect(average.transform(300)).toBe('3min. ~ 7min.');
  expect(average.transform(300, 60)).toBe('4min. ~ 6min.');
  expect(TestBed.inject(TranslateEtcPipe).transform('10분 이내')).toBe('10min.');
});

it('counts many reviews in steps', () => {
  const { commentCountText } = new CountTransform();
  expect([1500, 2000, 2001, 8000, 8001, 9999, 10000].map(commentCountText)).toEqual([
    '+1,000',
    '+1,000',
    '+2,000',
    '+7,000',
    '+8,000',
    '+8,000',
    '+9,999',
  ]);
});
