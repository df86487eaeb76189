import { ElementRef, Signal, effect, inject } from '@angular/core';

import { Placing } from '../placing/placing';

/** Leads to the field that keeps the order from being placed, above the message in the middle of the screen. */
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
