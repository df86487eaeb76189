import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';

import { FormSection } from '../fields/form-section';
import { SelectField } from '../fields/select-field';
import { SwitchField } from '../fields/switch-field';
import { TextField } from '../fields/text-field';
import { ShopEditor } from './shop-editor';
import { ShopLists } from './shop-lists';

const example = 'ex) 하나은행 123-4567-8901 홍길동';

/** How customers pay, and where their transfers go. */
@Component({
  selector: 'app-payment-segment',
  imports: [FormSection, SelectField, SwitchField, TextField, TranslatePipe],
  template: `
    @let fields = editor.shopForm()!.controls;
    <app-form-section>
      <app-select-field [control]="fields.payment_methods" label="결제방법" [options]="methods()" [multiple]="true" />
      <app-text-field [control]="fields.bank_account" label="이체계좌" [placeholder]="example" />
      <app-text-field
        [control]="fields.korea_bank_account"
        [label]="('이체계좌' | translate) + '2'"
        [placeholder]="example"
      />
      @if (editor.value()!.country === 'PH') {
        <app-text-field [control]="fields.gcash_account" label="GCASH" [placeholder]="example" />
      }
      <div class="card">
        <app-switch-field
          [control]="fields.is_point"
          label="포인트결제"
          hint="포인트 사용 가능 업소 설정입니다. 포인트 가맹점으로 표시되며 고객님이 사용 한 포인트는 비즈머니로 업소에 적립됩니다"
        />
      </div>
    </app-form-section>
  `,
  styleUrl: '../fields/form-columns.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PaymentSegment {
  protected readonly editor = inject(ShopEditor);
  private readonly lists = inject(ShopLists);
  protected readonly example = example;

  /** Cards are paid to the operator first, so only its people let a shop take them. */
  protected readonly methods = computed(() =>
    this.lists.paymentOptions().map((option) => ({
      ...option,
      disabled: option.value === 'online-card' && !this.editor.isManager(),
    })),
  );
}
