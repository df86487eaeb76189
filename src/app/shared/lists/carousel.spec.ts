import { Component, viewChild } from '@angular/core';
import { TestBed } from '@angular/core/testing';

import { Carousel } from './carousel';

@Component({
  imports: [Carousel],
  template: `<app-carousel [items]="[0, 1, 2, 3]" [every]="every" (rested)="rest = $event"
    ><ng-template let-item>{{ item }}</ng-template></app-carousel
  >`,
})
class Page {
  every = 0;
  rest = 0;
  readonly carousel = viewChild.required<Carousel<number>>(Carousel);
}

it.each([
  ['before anybody has told of its width', 300],
  ['under another page', 0],
])('stays at the slide that was asked for %s', async (_, widthAtFirst) => {
  let width = widthAtFirst;
  let tellWidth = () => {};
  vi.stubGlobal(
    'ResizeObserver',
    class {
      constructor(tell: () => void) {
        tellWidth = tell;
      }
      observe = () => {};
      disconnect = () => {};
    },
  );
  vi.stubGlobal('matchMedia', () => ({ matches: false }));
  const page = TestBed.createComponent(Page);
  const track = (page.nativeElement as HTMLElement).querySelector('ul')!;
  let left = 0;
  Object.defineProperty(track, 'clientWidth', { get: () => width });
  track.scrollTo = (to?: ScrollToOptions | number) => {
    if (width) left = (to as ScrollToOptions).left!;
  };
  await page.whenStable();
  [...track.children].forEach((slide, at) => Object.defineProperty(slide, 'offsetLeft', { get: () => at * width }));

  page.componentInstance.carousel().show(3);
  await page.whenStable();
  width = 300;
  tellWidth();
  expect(left).toBe(900);
});

it('with slides side by side, begins again after the last one in sight, and rests at the one asked for', async () => {
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] });
  vi.stubGlobal('matchMedia', () => ({ matches: false }));
  const page = TestBed.createComponent(Page);
  page.componentInstance.every = 1000;
  const track = (page.nativeElement as HTMLElement).querySelector('ul')!;
  await page.whenStable();
  // Two of the four stand side by side.
  const sizes = { offsetParent: document.body, clientWidth: 300, scrollWidth: 600 };
  for (const [name, value] of Object.entries(sizes)) Object.defineProperty(track, name, { value });
  [...track.children].forEach((slide, at) => {
    Object.defineProperties(slide, { clientWidth: { value: 150 }, offsetLeft: { value: at * 150 } });
  });
  track.scrollTo = (to?: ScrollToOptions | number) => {
    track.scrollLeft = Math.min((to as ScrollToOptions).left!, 300);
    track.dispatchEvent(new Event('scroll'));
  };
  const places = Array.from({ length: 5 }, () => (vi.advanceTimersByTime(1000), track.scrollLeft));
  expect(places).toEqual([150, 300, 0, 150, 300]);

  page.componentInstance.carousel().show(3);
  await vi.waitFor(() => expect(page.componentInstance.rest).toBe(3));
  vi.useRealTimers();
});
