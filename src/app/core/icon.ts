import { ChangeDetectionStrategy, Component, ElementRef, OnChanges, inject, input } from '@angular/core';

const drawings = new Map<string, Element>();

function drawing(icon: string): Node {
  const known = drawings.get(icon);
  if (known) return known.cloneNode(true);
  const box = document.createElement('div');
  box.innerHTML = icon.slice(icon.indexOf(',') + 1);
  drawings.set(icon, box.firstElementChild!);
  return drawing(icon);
}

/**
 * An icon in the colour and size of the text around it. Takes the drawing itself, from `ionicons/icons`. Screen readers
 * skip it, so a button with nothing else in it needs a label. `ion-icon` would need a shadow root and several turns
 * for each, which shows when dozens of rows scroll by.
 */
@Component({
  selector: 'app-icon',
  template: '',
  styles: `
    :host {
      display: inline-block;
      flex: none;
      width: 1em;
      height: 1em;
      fill: currentColor;
      stroke: currentColor;
      stroke-width: 0;
    }

    :host ::ng-deep .ionicon {
      display: block;
    }

    :host ::ng-deep .ionicon-fill-none {
      fill: none;
    }

    :host ::ng-deep .ionicon-stroke-width {
      stroke-width: 32px;
    }
  `,
  host: { 'aria-hidden': 'true' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class Icon implements OnChanges {
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  readonly icon = input.required<string>();

  ngOnChanges(): void {
    this.element.replaceChildren(drawing(this.icon()));
  }
}
