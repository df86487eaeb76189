import { DestroyRef, Directive, ElementRef, effect, inject, input } from '@angular/core';

/** Gives a field the focus as soon as the sheet has risen; earlier the keyboard would push it about. */
@Directive({ selector: '[appFocusSoon]' })
export class FocusSoon {
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private timer?: ReturnType<typeof setTimeout>;

  readonly appFocusSoon = input.required<boolean>();

  constructor() {
    effect(() => {
      if (this.appFocusSoon()) this.now();
    });
    inject(DestroyRef).onDestroy(() => clearTimeout(this.timer));
  }

  now(): void {
    clearTimeout(this.timer);
    this.timer = setTimeout(() => this.element.focus(), 300);
  }
}
