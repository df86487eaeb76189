import { computed, linkedSignal, signal } from '@angular/core';

const never = signal(false).asReadonly();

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
  // Goes with the rows, by a portion at most: a new order on top would push the last card out of sight.
  const count = linkedSignal<number, number>({
    source: () => all().length,
    computation: (length, { source, value } = { source: 0, value: 0 }) =>
      Math.max(size, Math.min(value, source) + Math.min(size, length - source)),
  });
  return {
    rows: computed(() => all().slice(0, count())),
    ended: computed(() => count() >= all().length),
    failed: never,
    loading: never,
    next: () => Promise.resolve(count.update((now) => now + size)),
  };
}
