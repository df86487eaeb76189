import { Signal, computed, effect, linkedSignal } from '@angular/core';

import { secondTap } from '@/core/second-tap';

/**
 * True for a moment after things have moved, when a tap would hit what has just come. `places` names what lies there,
 * from the top; more at the end moves nothing.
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
    // If things have moved again, that change has its own timer.
    const timer = setTimeout(() => names() === now && isMoving.set(false), secondTap);
    onCleanup(() => clearTimeout(timer));
  });
  return isMoving.asReadonly();
}
