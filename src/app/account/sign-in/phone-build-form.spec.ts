import { TestBed } from '@angular/core/testing';

import { PhoneBuildForm } from './phone-build-form';

it('checks a number by the country that is chosen at the time', () => {
  const form = TestBed.inject(PhoneBuildForm).buildTelephoneForm('82', '01012345678');
  const { calling_code, telephone } = form.controls;
  expect(form.valid).toBe(true);

  calling_code.setValue('84');
  expect(telephone.value).toBe('');
  for (const [code, number, valid] of [
    ['84', '0905112201', true],
    ['84', '01012345678', false],
    ['82', '01012345678', true],
    ['82', '0905112201', false],
    ['999', '123456', true],
    ['999', '12345', false],
    ['999', '12345678901234567', false],
    ['', '123456', false],
  ] as const) {
    if (calling_code.value !== code) calling_code.setValue(code);
    telephone.setValue(number);
    expect([code, number, form.valid]).toEqual([code, number, valid]);
  }
});
