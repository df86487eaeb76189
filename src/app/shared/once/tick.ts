import { DestroyRef, Signal, inject, signal, untracked } from '@angular/core';

import { serverNow } from '@/core/server-now';

const now = signal(serverNow());
let listeners = 0;
let timer: ReturnType<typeof setInterval> | undefined;

/**
 * The present moment in milliseconds, renewed every second, for all countdowns and clocks on the
 * screen. It stops with its last listener. Call it where a component is built.
 *
 *   private readonly now = tick();
 *   readonly left = computed(() => Math.max(0, this.until() - this.now()));
 */
export function tick(): Signal<number> {
  if (!listeners++) {
    untracked(() => now.set(serverNow()));
    timer = setInterval(() => now.set(serverNow()), 1000);
  }
  inject(DestroyRef).onDestroy(() => {
    if (!--listeners) clearInterval(timer);
  });
  return now.asReadonly();
}
