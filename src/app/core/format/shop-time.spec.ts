import { localIso, momentAt } from './local-iso';
import { shopTime } from './shop-time';

describe('clocks elsewhere', () => {
  it.each([
    // Half an hour before New York puts its clocks forward, and after; and in the hour that Berlin has twice.
    ['2026-03-08T06:30:00Z', 'America/New_York', '2026-03-08T01:30:00-05:00'],
    ['2026-03-08T07:30:00Z', 'America/New_York', '2026-03-08T03:30:00-04:00'],
    ['2026-10-25T02:15:00Z', 'Europe/Berlin', '2026-10-25T03:15:00+01:00'],
    ['2026-05-01T16:45:00Z', 'Asia/Kolkata', '2026-05-01T22:15:00+05:30'],
    ['2026-05-01T16:45:00Z', 'Asia/Seoul', '2026-05-02T01:45:00+09:00'],
    ['2026-05-01T16:45:00Z', 'UTC', '2026-05-01T16:45:00Z'],
  ])('show %s in %s as %s, and are read as that moment', (moment, zone, there) => {
    expect(localIso(moment, zone)).toBe(there);
    expect(momentAt(there.slice(0, 16).replace('T', ' '), zone)).toBe(Date.parse(moment));
  });

  it.each([
    ['a moment', '2026-05-01T07:00:00Z', 'Asia/Ho_Chi_Minh', '2026-05-01T14:00:00'],
    ['a text that is by the shop’s clock already', '2026-05-01 14:00:00', 'Asia/Seoul', '2026-05-01 14:00:00'],
    ['a zone that the phone doesn’t know', '2026-05-01T07:00:00Z', 'Nowhere/At_All', localIso('2026-05-01T07:00:00Z')],
    ['no booking', null, 'Asia/Seoul', ''],
  ])('tell the time of a booking from %s', (_, date, zone, shown) => {
    expect(shopTime(date, zone)).toBe(shown!.slice(0, 19));
  });
});
