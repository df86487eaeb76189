import { ElementRef, inject } from '@angular/core';

/**
 * Brings the page's content back to its top; while another page covers it, as soon as it is seen again. Call it
 * where a component is built:
 *
 *   private readonly toTop = pageTop();
 */
export function pageTop(): () => Promise<void> {
  // Tests may run this without a page.
  const host = inject<ElementRef<HTMLElement>>(ElementRef, { optional: true })?.nativeElement;
  return async () => {
    const scroller = await host?.querySelector('ion-content')?.getScrollElement();
    if (!scroller) return;
    // What isn't on the screen has no height, and can't be scrolled.
    new ResizeObserver((_, sizes) => {
      if (!scroller.clientHeight) return;
      sizes.disconnect();
      scroller.scrollTop = 0;
    }).observe(scroller);
  };
}
