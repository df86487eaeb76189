import { Signal, signal } from '@angular/core';
import { AbstractControl } from '@angular/forms';

type ValueOf<F extends AbstractControl> = ReturnType<F['getRawValue']>;

export interface HeldForm<F extends AbstractControl> {
  /** The form of the last answer. */
  readonly form: Signal<F>;
  /** What it holds now, disabled fields too. */
  readonly value: Signal<ValueOf<F>>;
  use(form: F): void;
}

/** A form that another one may take the place of, with its value as a signal for whatever follows from it. */
export function heldForm<F extends AbstractControl>(first: F): HeldForm<F> {
  const valueOf = (form: F) => form.getRawValue() as ValueOf<F>;
  const form = signal(first);
  const value = signal(valueOf(first));
  const use = (next: F) => {
    next.valueChanges.subscribe(() => value.set(valueOf(next)));
    value.set(valueOf(next));
    form.set(next);
  };
  use(first);
  return { form: form.asReadonly(), value: value.asReadonly(), use };
}
