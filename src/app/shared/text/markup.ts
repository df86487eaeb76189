import { Directive, ElementRef, OnChanges, SecurityContext, inject, input } from '@angular/core';
import { DomSanitizer } from '@angular/platform-browser';

import { tame, unarmed } from './outside-element';

/**
 * Shows a text that may hold markup, made safe first. Most such texts are plain, and in a long list
 * parsing them would cost more than the rest of the row.
 */
@Directive({ selector: '[appMarkup]', host: { class: 'short-markup' } })
export class Markup implements OnChanges {
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly sanitizer = inject(DomSanitizer);

  readonly text = input.required<string | null | undefined>({ alias: 'appMarkup' });

  ngOnChanges(): void {
    const text = this.text() ?? '';
    if (/[<&]/.test(text)) {
      this.element.innerHTML = this.sanitizer.sanitize(SecurityContext.HTML, unarmed(text)) ?? '';
      this.element.querySelectorAll('*').forEach(tame);
      // A dialog would lie over the page.
      this.element.querySelectorAll('dialog').forEach((dialog) => dialog.replaceWith(...dialog.childNodes));
    } else this.element.textContent = text;
  }
}
