import { DestroyRef, Signal, inject, signal } from '@angular/core';

/**
 * How much of the page's lower end the keyboard covers, in pixels. Most browsers and the native shell make the page
 * smaller themselves; Safari lays the keyboard over it.
 */
export function keyboardSpace(): Signal<number> {
  const covered = signal(0);
  const { visualViewport: view } = window;
  if (!view) return covered;
  const measure = () => {
    // A zoomed page is smaller than the window, too.
    const space = view.scale === 1 ? Math.round(window.innerHeight - view.height) : 0;
    covered.set(Math.max(0, space));
    // Safari has pushed the whole page up to show the field, which now stands where it should.
    if (space > 0) window.scrollTo(0, 0);
  };
  view.addEventListener('resize', measure);
  inject(DestroyRef).onDestroy(() => view.removeEventListener('resize', measure));
  return covered;
}
