import { Directive, ElementRef, OnChanges, inject, input } from '@angular/core';

import { readCall } from './calls';
import { boxedHtml } from './clean-html';

/** What markup of the backend may call, by the name that it uses. */
export type Calls = Record<string, (...args: never[]) => unknown>;

/**
 * Shows markup of the backend whose links and buttons call operations of the screen:
 *
 *   <div [appActiveMarkup]="order.place_order_message" [calls]="calls"></div>
 *   calls = { 'ChatPage.openItem': (id: number, event: Event) => this.openItem(id, event) };
 *
 * A handler stays when it is one call of a named operation, with literal arguments or `event`.
 */
@Directive({ selector: '[appActiveMarkup]', host: { '(click)': 'run($event)' } })
export class ActiveMarkup implements OnChanges {
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  readonly markup = input.required<string | null | undefined>({ alias: 'appActiveMarkup' });
  readonly calls = input.required<Calls>();

  ngOnChanges(): void {
    const text = this.markup() ?? '';
    // Most messages are plain, and costly to clean for nothing.
    if (/[<&]/.test(text)) this.element.innerHTML = boxedHtml(text, Object.keys(this.calls()));
    else this.element.textContent = text;
  }

  protected run(event: Event): void {
    const handler = (event.target as Element).closest<HTMLElement>('[data-call]')?.dataset['call'];
    const call = handler && readCall(handler, event);
    if (!call || !Object.hasOwn(this.calls(), call.name)) return;
    event.preventDefault();
    this.calls()[call.name](...(call.args as never[]));
  }
}
