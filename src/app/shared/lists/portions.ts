import { computed, linkedSignal, signal } from '@angular/core';

const never = signal(false).asReadonly();
const idOf = (row: unknown) => (row as { id?: unknown }).id ?? row;

/**
 * Draws rows that are here a few at a time, the next ones before somebody scrolls there. What waits doesn't hold up the
 * first, and a large screen gets as many as it takes:
 *
 *   protected readonly drawn = portions(this.rooms, 20);
 *
 *   @for (room of drawn.rows(); track room.id) { … }
 *   <app-more-rows [list]="drawn" />
 */
export function portions<T>(all: () => readonly T[], size: number) {
  // Up to the last row that was drawn, with a portion more at most: counted from the top, it would leave the screen when
  // a new order comes or others end.
  const count = linkedSignal<readonly T[], number>({
    source: all,
    computation: (rows, before) => {
      const drawn = new Set(before?.source.slice(0, before.value).map(idOf));
      const last = rows.findLastIndex((row) => drawn.has(idOf(row)));
      return Math.max(size, Math.min(last + 1, (before?.value ?? 0) + size));
    },
  });
  return {
    rows: computed(() => all().slice(0, count())),
    ended: computed(() => count() >= all().length),
    failed: never,
    loading: never,
    next: () => Promise.resolve(count.update((now) => now + size)),
  };
}
