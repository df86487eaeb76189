import { TestBed } from '@angular/core/testing';

import { provideTextsIn } from '../../../testing/texts';
import { PaymentMethodToTextPipe } from './payment-method-to-text';

it('names payment methods in the language of the reader', () => {
  TestBed.configureTestingModule({ providers: [provideTextsIn('en'), PaymentMethodToTextPipe] });
  const pipe = TestBed.inject(PaymentMethodToTextPipe);
  expect(pipe.transform(['meet-cash', 'bank-transfer'])).toBe('Pay by cash, Account transfer');
  expect(pipe.transform('gcash')).toBe('GCASH');
  expect(pipe.transform('voucher')).toBe('voucher');
  expect(pipe.transform(undefined)).toBe('');
});
