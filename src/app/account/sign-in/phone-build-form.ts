import { Injectable, inject } from '@angular/core';
import { FormBuilder, ValidatorFn, Validators } from '@angular/forms';

import { Pattern } from '@/shared/forms/pattern';

export type TelephoneForm = ReturnType<PhoneBuildForm['buildTelephoneForm']>;

/** The two forms of every screen that sends a code to a phone. */
@Injectable({ providedIn: 'root' })
export class PhoneBuildForm {
  private readonly forms = inject(FormBuilder).nonNullable;
  private readonly pattern = inject(Pattern);

  /** Another country has other numbers, so what was typed goes with its calling code. */
  buildTelephoneForm(callingCode: string, telephone: string) {
    const form = this.forms.group({
      calling_code: [callingCode, Validators.required],
      telephone: [telephone, this.rules(callingCode)],
    });
    const { controls } = form;
    controls.calling_code.valueChanges.subscribe((code) => {
      controls.telephone.setValidators(this.rules(code));
      controls.telephone.setValue('');
    });
    return form;
  }

  buildTelephoneVerifyForm() {
    return this.forms.group({ telephone_verify_token: ['', [Validators.required, Validators.maxLength(8)]] });
  }

  private rules(callingCode: string): ValidatorFn[] {
    return [Validators.required, Validators.maxLength(15), Validators.pattern(this.pattern.telephone(callingCode))];
  }
}
