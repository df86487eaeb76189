import { ChangeDetectionStrategy, Component } from '@angular/core';

/** Holds the place of a page on which the lines of an order will be changed. Nothing leads here yet. */
@Component({
  selector: 'app-change-order-items',
  template: `<p>change-order-items works!</p>`,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ChangeOrderItems {}
