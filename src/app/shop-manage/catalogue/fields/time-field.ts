import { ChangeDetectionStrategy, Component, inject, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';

import { DateToTimePipe } from '@/core/format/date-to-time';
import { PopoverController } from '@/core/overlays/popover-controller';

import { EditorField } from './editor-field';
import { openTimePopover } from './open-popovers';

/** A time of day, as a row of a card. Of the control's date only the clock counts. */
@Component({
  selector: 'app-time-field',
  imports: [DateToTimePipe, TranslatePipe],
  template: `
    <span class="name" [id]="id">{{ label() | translate }}</span>
    <button
      class="chip"
      type="button"
      [id]="anchor() || id + '-time'"
      [disabled]="now().disabled || isOff()"
      [attr.aria-labelledby]="id + ' ' + (anchor() || id + '-time')"
      (click)="open($event)"
    >
      {{ (now().value | dateToTime: (isOptional() ? 'HH:mm' : 'hh:mm A')) || '--:--' }}
    </button>
  `,
  styleUrl: './row.scss',
  styles: `
    .chip {
      font-variant-numeric: tabular-nums;

      &:disabled {
        background: var(--ground);
        color: var(--muted);
        cursor: default;
      }
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class TimeField extends EditorField {
  private readonly popovers = inject(PopoverController);

  /** The id of what shows the time. */
  readonly anchor = input('');
  /** Shows the time as one that doesn't count. */
  readonly isOff = input(false);
  /** A time that may be taken away again, on a clock of 24 hours. */
  readonly isOptional = input(false);

  protected open(event: Event): void {
    void openTimePopover(this.popovers, event, this.control(), this.isOptional());
  }
}
