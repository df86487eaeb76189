import { Signal, computed, effect, linkedSignal } from '@angular/core';

import { secondTap } from '@/core/second-tap';

/**
 * Whether something has just come where another thing was: it would take the tap that was meant for that. `places`
 * names what lies there, from the top; more at the end moves nothing.
 *
 *   protected readonly isMoving = justMoved(() => this.rows().map(({ id }) => id));
 *   <section [style.pointer-events]="isMoving() ? 'none' : null">
 */
export function justMoved(places: () => readonly unknown[]): Signal<boolean> {
  const names = computed(() =>
    places()
      .map((name) => `${String(name)}\n`)
      .join(''),
  );
  const isMoving = linkedSignal<string, boolean>({
    source: names,
    computation: (now, before) => !!before && (before.value || !now.startsWith(before.source)),
  });
  effect((onCleanup) => {
    const now = names();
    if (!isMoving()) return;
    // What has moved since then hasn't been drawn yet, and gets its own time.
    const timer = setTimeout(() => names() === now && isMoving.set(false), secondTap);
    onCleanup(() => clearTimeout(timer));
  });
  return isMoving.asReadonly();
}
