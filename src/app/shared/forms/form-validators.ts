import { ValidatorFn, Validators } from '@angular/forms';

/** Rules that several forms share. Their error names are those that `FormErrorToast` has messages for. */
export class FormValidators {
  static noWhitespace(): ValidatorFn {
    return ({ value }) =>
      String((value as string | number | false | null) || '').trim() ? null : { whitespace: true };
  }

  static nameValidators(maxLength = 25): ValidatorFn[] {
    return [Validators.required, Validators.maxLength(maxLength), FormValidators.noWhitespace()];
  }

  static priceValidators(pattern: RegExp): ValidatorFn[] {
    return [Validators.required, Validators.max(9_999_999_999), Validators.maxLength(13), Validators.pattern(pattern)];
  }
}
