import { ChangeDetectionStrategy, Component, inject, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';

import { ModalController } from '@/core/overlays/modal-controller';
import { DateToDayPipe } from '@/shared/text/date-to-day';

import { EditorField } from '../fields/editor-field';
import { openDateModal } from './open-date-modal';

/** A day and its hour, as a row of a card. */
@Component({
  selector: 'app-date-field',
  imports: [DateToDayPipe, TranslatePipe],
  template: `
    <button class="line" type="button" [id]="anchor()" [disabled]="now().disabled" (click)="open()">
      <span class="name">{{ label() | translate }}</span>
      @if (now().value; as date) {
        <strong>{{ date | dateToDay: '' : 'YYYY-MM-DD hh A' : 'en' }}</strong>
      } @else {
        <span class="muted">{{ '선택' | translate }}</span>
      }
    </button>
  `,
  styleUrl: '../fields/row.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DateField extends EditorField {
  private readonly modals = inject(ModalController);

  readonly anchor = input('');

  protected async open(): Promise<void> {
    const { data } = await openDateModal(this.modals, { label: this.label(), date: this.control().value as string });
    if (data) this.change(data.date);
  }
}
