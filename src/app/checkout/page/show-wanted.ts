import { ElementRef, Signal, effect, inject } from '@angular/core';

import { Placing } from '../placing/placing';

/** Scrolls to the field that is missing or wrong, so that the message in the middle doesn't cover it. */
export function showWanted(
  fault: ReturnType<Placing['wanted']>,
  field: Signal<ElementRef<HTMLInputElement> | undefined>,
): void {
  const placing = inject(Placing);
  effect(() => {
    const input = placing.wanted() === fault ? field()?.nativeElement : undefined;
    input?.focus({ preventScroll: true });
    input?.scrollIntoView({ behavior: 'smooth', block: 'start' });
  });
}
