import { computed, linkedSignal, signal } from '@angular/core';

const never = signal(false).asReadonly();

/**
 * Draws rows that are here a few at a time, the next ones before somebody scrolls there. What waits doesn't hold up the
 * first, and a large screen gets as many as it takes:
 *
 *   protected readonly drawn = portions(() => this.areas.rows(), 4);
 *
 *   @for (area of drawn.rows(); track area.key) { … }
 *   <app-more-rows [list]="drawn" />
 */
export function portions<T>(all: () => readonly T[], size: number) {
  // One more for each row that comes, up to a portion: a new order on top would push the last card out of sight.
  const count = linkedSignal<number, number>({
    source: () => all().length,
    computation: (length, before) =>
      before
        ? Math.max(before.value, Math.min(before.value, before.source) + Math.min(size, length - before.source))
        : size,
  });
  return {
    rows: computed(() => all().slice(0, count())),
    ended: computed(() => count() >= all().length),
    failed: never,
    loading: never,
    next: () => Promise.resolve(count.update((now) => now + size)),
  };
}
