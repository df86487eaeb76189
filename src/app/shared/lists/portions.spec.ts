import { signal } from '@angular/core';

import { portions } from './portions';

const upTo = (last: number) => Array.from({ length: last }, (_, i) => last - i);

it('draws a portion at a time, and keeps what is drawn when new rows come on top', () => {
  const all = signal(upTo(0));
  const drawn = portions(all, 6);
  const last = () => [drawn.rows().length, drawn.rows().at(-1), drawn.ended()];
  expect(last()).toEqual([0, undefined, true]);
  all.set(upTo(20));
  expect(last()).toEqual([6, 15, false]);
  void drawn.next();
  expect(last()).toEqual([12, 9, false]);
  all.set(upTo(21));
  expect(last()).toEqual([13, 9, false]);
  void drawn.next();
  void drawn.next();
  expect(last()).toEqual([21, 1, true]);
  all.set(upTo(22));
  expect(last()).toEqual([22, 1, true]);
  all.set(upTo(60));
  expect(drawn.rows()).toHaveLength(28);
});

it('draws no more each time that a longer list takes the place of a shorter one', () => {
  const all = signal(upTo(67));
  const drawn = portions(all, 6);
  drawn.rows();
  for (let i = 0; i < 20; i++) {
    all.set(upTo(i % 2 ? 67 : 133));
    drawn.rows();
  }
  expect(drawn.rows().length).toBeLessThan(13);
});

it('keeps what is drawn when many of the others leave at once', () => {
  const all = signal(upTo(60));
  const drawn = portions(all, 6);
  for (let i = 0; i < 4; i++) void drawn.next();
  expect(drawn.rows().at(-1)).toBe(31);
  all.set(upTo(60).slice(0, 32));
  expect(drawn.rows().at(-1)).toBe(31);
});
