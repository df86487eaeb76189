import { DestroyRef, Signal, inject, signal } from '@angular/core';

/**
 * Tells how much of the page's lower end the keyboard covers, in pixels, until the answer is called. Most browsers and
 * the native shell make the page smaller themselves; Safari lays the keyboard over it.
 */
export function followKeyboard(tell: (covered: number) => void): () => void {
  const { visualViewport: view } = window;
  if (!view) return () => {};
  const measure = () => {
    // A zoomed page is smaller than the window, too.
    const space = view.scale === 1 ? Math.round(window.innerHeight - view.height) : 0;
    tell(Math.max(0, space));
    // Safari has pushed the whole page up to show the field, which now stands where it should.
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
