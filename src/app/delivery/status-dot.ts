import { ChangeDetectionStrategy, Component, input } from '@angular/core';

import { StatusIcon } from './delivery-service';

/** Beside a deliverer's name: whether they take deliveries. */
@Component({
  selector: 'app-status-dot',
  template: '',
  styles: `
    :host {
      display: inline-block;
      flex: none;
      width: 10px;
      height: 10px;
      border-radius: var(--radius-round);
      background: var(--muted);
    }

    :host(.circle-green) {
      background: var(--good);
    }

    :host(.circle-yellow) {
      background: var(--star);
    }

    :host(.circle-red) {
      background: var(--ion-color-danger);
    }
  `,
  host: { '[class]': 'icon()', 'aria-hidden': 'true' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class StatusDot {
  readonly icon = input.required<StatusIcon>();
}
