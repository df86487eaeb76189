import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { closeOutline } from 'ionicons/icons';

import { DateToTimePipe } from '@/core/format/date-to-time';
import { Icon } from '@/core/icon';
import { ModalController } from '@/core/overlays/modal-controller';
import { EditorField } from '@/shop-manage/catalogue/fields/editor-field';
import { openDateModal } from '@/shop-manage/catalogue/shop/open-date-modal';

const years = 5 * 365;

/** A day and a time, as a row of a card, which can be emptied again. */
@Component({
  selector: 'app-moment-field',
  imports: [DateToTimePipe, Icon, TranslatePipe],
  template: `
    <button class="line" type="button" (click)="open()">
      <span class="name">{{ label() | translate }}</span>
      @if (now().value; as moment) {
        <strong>{{ moment | dateToTime: 'yyyy-MM-dd HH:mm' }}</strong>
      } @else {
        <span class="muted">{{ '선택' | translate }}</span>
      }
    </button>
    @if (now().value) {
      <button class="round-button" type="button" [attr.aria-label]="'지우기' | translate" (click)="change('')">
        <app-icon [icon]="icon" />
      </button>
    }
  `,
  styleUrl: '../../catalogue/fields/row.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class MomentField extends EditorField {
  private readonly modals = inject(ModalController);
  protected readonly icon = closeOutline;

  protected async open(): Promise<void> {
    const date = this.control().value as string;
    const { data } = await openDateModal(this.modals, { label: this.label(), date, days: years });
    if (data?.date) this.change(data.date);
  }
}
