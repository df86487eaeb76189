import { ChangeDetectionStrategy, Component } from '@angular/core';
import { FormControl, Validators } from '@angular/forms';

import { Choice } from '@/shop-manage/catalogue/fields/choice';
import { refuse } from '@/shop-manage/catalogue/fields/editor-field';
import { FormSection } from '@/shop-manage/catalogue/fields/form-section';
import { RichTextField } from '@/shop-manage/catalogue/fields/rich-text-field';
import { SelectField } from '@/shop-manage/catalogue/fields/select-field';
import { SwitchField } from '@/shop-manage/catalogue/fields/switch-field';
import { TextField } from '@/shop-manage/catalogue/fields/text-field';
import { TimeField } from '@/shop-manage/catalogue/fields/time-field';

import { Piece } from './piece';

@Component({
  selector: 'app-fields-section',
  imports: [FormSection, Piece, RichTextField, SelectField, SwitchField, TextField, TimeField],
  template: `
    <app-piece name="app-form-section">
      <app-form-section heading="기본정보">
        <app-text-field [control]="name" label="이름" placeholder="이름" hint="도움말" [limit]="50" />
        <app-text-field [control]="price" label="가격" kind="digits" unit="VND" />
        <app-text-field [control]="refused" label="전화번호" kind="phone" />
        <app-text-field [control]="name" label="이름" [readonly]="true" />
        <app-select-field [control]="day" label="요일" [options]="days" />
        <app-select-field [control]="dayList" label="요일" [options]="days" [multiple]="true" />
        <app-select-field [control]="locked" label="요일" [options]="days" />
        <div class="card">
          <app-switch-field [control]="isOpen" label="도움말" />
          <app-switch-field [control]="isOpen" label="도움말" hint="도움말" />
          <app-time-field [control]="time" label="시작" />
          <app-time-field [control]="locked" label="시작" />
        </div>
        <app-rich-text-field [control]="text" label="상세설명" placeholder="상세설명" />
      </app-form-section>
    </app-piece>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class FieldsSection {
  protected readonly name = new FormControl('Bún chả Hà Nội', Validators.required);
  protected readonly price = new FormControl(75000);
  protected readonly refused = new FormControl('');
  protected readonly day = new FormControl('');
  protected readonly dayList = new FormControl(['0', '2']);
  protected readonly locked = new FormControl({ value: '2020-01-01 11:00:00', disabled: true });
  protected readonly isOpen = new FormControl(true);
  protected readonly time = new FormControl('2020-01-01T11:00:00');
  protected readonly text = new FormControl('<p>Two <strong>fresh</strong> rolls</p>');
  protected readonly days: Choice[] = ['월요일', '화요일', '수요일'].map((label, value) => ({
    value: String(value),
    label,
  }));

  constructor() {
    refuse(this.refused, '필수 입력 필드입니다');
  }
}
