import { ChangeDetectionStrategy, Component, input } from '@angular/core';

@Component({
  selector: 'app-hint-popover',
  template: `<p [innerHTML]="message()"></p>`,
  styles: `
    p {
      margin: 0;
      padding: var(--space-3) var(--space-4);
      color: #ffffff;
      font-size: var(--text-m);
      text-align: center;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class HintPopover {
  readonly message = input('');
}
