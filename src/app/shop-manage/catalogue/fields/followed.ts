import { Signal, computed, effect, signal } from '@angular/core';
import { AbstractControl } from '@angular/forms';

/**
 * A control as a signal that also changes with what the control holds, allows and complains about.
 *
 *   protected readonly now = followed(this.control);
 *
 *   @if (now().invalid) { … }
 */
export function followed<C extends AbstractControl>(control: Signal<C>): Signal<C> {
  const changes = signal(0);
  effect((onCleanup) => {
    const listening = control().events.subscribe(() => changes.update((count) => count + 1));
    onCleanup(() => listening.unsubscribe());
  });
  return computed(() => (changes(), control()), { equal: () => false });
}
