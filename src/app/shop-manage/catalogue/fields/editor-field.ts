import { Directive, ElementRef, Injector, afterNextRender, computed, effect, inject, input } from '@angular/core';
import { AbstractControl, FormGroup } from '@angular/forms';

import { ruleTexts } from '@/shared/forms/form-error-toast';

import { followed } from './followed';

let count = 0;
const names = new WeakMap<AbstractControl, string>();

/** A field's label, once it has been on the screen. */
export const nameOf = (control: AbstractControl): string => names.get(control) ?? '';

/**
 * What all fields of the editors share: the control, its words, and what is wrong with it.
 * Texts are translation keys; one without a translation shows as it is.
 */
@Directive({ host: { '[class.refused]': 'isWrong()' } })
export abstract class EditorField {
  readonly control = input.required<AbstractControl>();
  readonly label = input('');
  /** Explained by a small sign beside the label. */
  readonly hint = input('');

  /** What people need to know before they fill it in. */
  readonly note = input('');
  /** Marks a field as the Korean text; other languages have their own. */
  readonly korean = input(false);

  /** Replaces the message of the broken rule. */
  readonly complaint = input('');

  protected readonly id = `field-${++count}`;
  protected readonly now = followed(this.control);
  protected readonly problem = computed(() => {
    const { touched, errors } = this.now();
    return touched && errors ? textOf(errors, this.complaint()) : '';
  });
  protected readonly says = computed(() => this.problem() || this.note());
  /** A field that nobody has filled in yet isn't marked as wrong. */
  protected readonly isWrong = computed(() => !!this.problem() && this.now().dirty);

  constructor() {
    effect(() => void names.set(this.control(), this.label()));
  }

  protected change(value: unknown): void {
    this.control().setValue(value);
    this.control().markAsDirty();
  }
}

/**
 * Says beside the field why the record can't be saved with it, until something else is typed. Without a text, the
 * message of the broken rule shows.
 */
export function refuse(control: AbstractControl, text: string): void {
  control.markAsTouched();
  control.markAsDirty();
  control.setErrors({ ...control.errors, refused: text });
}

/** Each field says at once what it needs. What was refused before may have been mended by another field. */
export function showMissing(form: FormGroup): void {
  form.markAllAsTouched();
  form.markAllAsDirty();
  for (const control of Object.values(form.controls)) control.updateValueAndValidity();
}

/**
 * Brings the first field in view that can't be saved as it is, once it is drawn. Call it where the editor is built:
 *
 *   private readonly showRefused = refusedFinder();
 */
export function refusedFinder(): () => void {
  const injector = inject(Injector);
  const screen = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  const read = () => {
    const field = screen.querySelector('.refused');
    field?.scrollIntoView({ block: 'center', behavior: 'smooth' });
    field?.querySelector<HTMLElement>('input, button, .ql-editor')?.focus({ preventScroll: true });
  };
  return () => void afterNextRender({ read }, { injector });
}

function textOf(errors: Record<string, unknown>, complaint: string): string {
  const said = errors['refused'] as string | undefined;
  return said || complaint || (ruleTexts[Object.keys(errors)[0]] ?? '입력값을 확인 해주세요');
}
