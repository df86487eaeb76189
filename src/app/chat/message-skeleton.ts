import { ChangeDetectionStrategy, Component } from '@angular/core';

/** A conversation's shape, until its messages are here. */
@Component({
  selector: 'app-message-skeleton',
  template: `
    @for (width of widths; track $index) {
      <i [class.mine]="$index % 3 === 1" [style.width.%]="width"></i>
    }
  `,
  styles: `
    :host {
      display: flex;
      flex-direction: column;
      gap: var(--space-3);
      padding: var(--space-10) var(--edge);
    }

    i {
      height: 42px;
      border-radius: var(--radius-card);
      border-end-start-radius: 4px;
      background: var(--line);
    }

    .mine {
      align-self: flex-end;
      border-radius: var(--radius-card);
      border-end-end-radius: 4px;
    }
  `,
  host: { 'aria-hidden': 'true' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class MessageSkeleton {
  protected readonly widths = [56, 44, 68, 38, 62, 50, 72];
}
