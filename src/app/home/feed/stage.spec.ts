import { TestBed } from '@angular/core/testing';

import { Stage } from './stage';

it('plays the first film in view until it leaves, and none that only passes by', () => {
  vi.useFakeTimers();
  let see = (_shares: [Element, number][]) => {};
  vi.stubGlobal(
    'IntersectionObserver',
    class {
      constructor(seen: (entries: { target: Element; intersectionRatio: number }[]) => void) {
        see = (shares) => seen(shares.map(([target, intersectionRatio]) => ({ target, intersectionRatio })));
      }
      observe() {}
      unobserve() {}
      disconnect() {}
    },
  );
  const stage = TestBed.configureTestingModule({ providers: [Stage] }).inject(Stage);
  const [first, second, third] = ['a', 'b', 'c'].map((name) => document.createElement(name));
  const after = (shares: [Element, number][], wait = 500) => {
    see(shares);
    vi.advanceTimersByTime(wait);
    return stage.current();
  };
  expect(
    after([
      [first, 1],
      [second, 0.8],
      [third, 0.5],
    ]),
  ).toBe(first);
  expect(after([[second, 1]])).toBe(first);
  expect(after([[first, 0.6]], 0)).toBeUndefined();
  expect(
    after(
      [
        [second, 0.2],
        [third, 0.7],
      ],
      100,
    ),
  ).toBeUndefined();
  expect(after([[third, 0.1]])).toBeUndefined();
  expect(after([[second, 0.9]])).toBe(second);
  vi.useRealTimers();
  vi.unstubAllGlobals();
});
