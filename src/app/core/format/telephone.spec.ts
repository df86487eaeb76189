import { TelephonePipe } from './telephone';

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
