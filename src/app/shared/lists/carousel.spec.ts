import { Component, viewChild } from '@angular/core';
import { TestBed } from '@angular/core/testing';

import { Carousel } from './carousel';

@Component({
  imports: [Carousel],
  template: `<app-carousel [items]="[0, 1, 2, 3]"
    ><ng-template let-item>{{ item }}</ng-template></app-carousel
  >`,
})
class Page {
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
