import { DestroyRef, Signal, inject, signal } from '@angular/core';

/**
 * Calls `tell` with the height of the keyboard over the page, in pixels, until the returned function is called. It is
 * for Safari: most browsers and the native shell make the page smaller instead.
 */
export function followKeyboard(tell: (covered: number) => void): () => void {
  const { visualViewport: view } = window;
  if (!view) return () => {};
  const measure = () => {
    // A zoomed page is smaller than the window, too.
    const space = view.scale === 1 ? Math.round(window.innerHeight - view.height) : 0;
    tell(Math.max(0, space));
    // Safari has scrolled the whole page up to show the field, which is no longer needed.
    if (space > 0) window.scrollTo(0, 0);
  };
  measure();
  view.addEventListener('resize', measure);
  return () => view.removeEventListener('resize', measure);
}

/** The same for a page as long as it lives. */
export function keyboardSpace(): Signal<number> {
  const covered = signal(0);
  inject(DestroyRef).onDestroy(followKeyboard((space) => covered.set(space)));
  return covered;
}
