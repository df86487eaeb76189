import { Signal, signal } from '@angular/core';
import { AbstractControl } from '@angular/forms';

export interface HeldForm<F extends AbstractControl> {
  /** The form of the last answer. */
  readonly form: Signal<F>;
  /** What it holds now, disabled fields too. */
  readonly value: Signal<ReturnType<F['getRawValue']>>;
  use(form: F): void;
}

/** A form that another one may take the place of, with its value as a signal for whatever follows from it. */
export function heldForm<F extends AbstractControl>(first: F): HeldForm<F> {
  const form = signal(first);
  const value = signal<ReturnType<F['getRawValue']>>(first.getRawValue());
  const use = (next: F) => {
    next.valueChanges.subscribe(() => value.set(next.getRawValue()));
    value.set(next.getRawValue());
    form.set(next);
  };
  use(first);
  return { form: form.asReadonly(), value: value.asReadonly(), use };
}
