import { Directive, ElementRef, OnChanges, inject, input } from '@angular/core';

import { cleanHtml } from '@/shared/text/clean-html';

/** The words of a message. Most are plain, and costly to clean for nothing. */
@Directive({ selector: '[appMessageText]' })
export class MessageText implements OnChanges {
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  readonly text = input.required<string>({ alias: 'appMessageText' });

  ngOnChanges(): void {
    const text = this.text();
    if (/[<&]/.test(text)) this.element.innerHTML = cleanHtml(text);
    else this.element.textContent = text;
  }
}
