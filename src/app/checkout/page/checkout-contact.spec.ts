import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';

import { Placing } from '../placing/placing';
import { Checkout } from './checkout';
import { CheckoutContact } from './checkout-contact';

// A browser tells of a choice only when it changes: what is picked already can't be chosen.
it.each([
  ['82', '82'],
  ['', ''],
  ['33', ''],
])('of the codes 84 and 82, a number with the code "%s" has "%s" picked', async (calling_code, picked) => {
  const codes = [
    { value: '84', label: '베트남' },
    { value: '82', label: '대한민국' },
  ];
  const checkout = { telephoneOptions: () => codes, ship: () => ({ calling_code }), isVerified: () => true };
  TestBed.configureTestingModule({
    providers: [
      provideTranslateService(),
      { provide: Checkout, useValue: { ...checkout, isNumberWrong: () => false } },
      { provide: Placing, useValue: { wanted: () => undefined } },
    ],
  });
  const contact = TestBed.createComponent(CheckoutContact);
  await contact.whenStable();
  expect((contact.nativeElement as HTMLElement).querySelector('select')!.value).toBe(picked);
});
