import { DestroyRef, ElementRef, afterNextRender, inject } from '@angular/core';

/**
 * Follows the `ion-content` around or in a component: called once at the start and at each scroll. Change the page only
 * in the next frame: otherwise the browser lays it out anew for everybody else who measures at the same scroll.
 *
 *   whenScrolled((scroller) => this.isFar.set(scroller.scrollTop > 800));
 */
export function whenScrolled(scrolled: (scroller: HTMLElement) => void): void {
  const host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  const destroyed = inject(DestroyRef);
  afterNextRender(async () => {
    const content = host.closest('ion-content') ?? host.querySelector('ion-content');
    const scroller = await content?.getScrollElement();
    if (!scroller || destroyed.destroyed) return;
    const follow = () => scrolled(scroller);
    scroller.addEventListener('scroll', follow, { passive: true });
    destroyed.onDestroy(() => scroller.removeEventListener('scroll', follow));
    follow();
  });
}
