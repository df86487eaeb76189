import { TelephonePipe, internationalNumber } from './telephone';

describe('telephone', () => {
  it.each([
    ['0901234567', '84', '+84 (90) 123-4567'],
    ['0901234567', undefined, '(90) 123-4567'],
    ['21234567', 65, '+65 (2) 123-4567'],
    ['+1012345678', '82', '+82 (10) 1234-5678'],
    ['12345678901', '84', '+84 (1234) 5678-901'],
    ['849012345678', '84', '+84 (01) 2345-678'],
    ['090-123-4567', '84', '90-123-4567'],
    ['1234', '84', '1234'],
    [null, '84', ''],
  ])('shows %s of %s as %s', (number, callingCode, text) => {
    expect(new TelephonePipe().transform(number, callingCode)).toBe(text);
  });
});

it.each([
  ['84', '0901234567', '+84901234567'],
  ['84', '901234567', '+84901234567'],
  ['82', '01012345678', '+821012345678'],
  // Only the first zero is dropped.
  ['66', '0020123456', '+66020123456'],
  ['84', null, '+84'],
])('calls %s %s by %s', (calling_code, telephone, number) => {
  expect(internationalNumber({ calling_code, telephone })).toBe(number);
});
