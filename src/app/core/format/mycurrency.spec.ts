import { MycurrencyPipe } from './mycurrency';

describe('mycurrency', () => {
  const pipe = new MycurrencyPipe();
  const plain = (text: string) => text.replace(/[\u00a0\u202f]/g, ' ');

  it.each([
    // Whole-number currencies: grouped with ",", from four digits on, whatever their locale does.
    [150000, 'VND', '150,000 ₫'],
    ['1500', 'VND', '1,500 ₫'],
    [1500.4, 'PHP', '1,500 ₱'],
    [1250000, 'IDR', 'Rp 1,250,000'],
    [12.5, 'KRW', '₩13'],
    [1234, 'THB', '฿1,234'],
    // The others: their own minor digits and separators.
    [1234.5, 'NZD', '$1,234.50'],
    [1234.5, 'MYR', 'RM 1,234.50'],
    [1234.5, 'SGD', '$1,234.50'],
    [12.5, 'USD', '$12.50'],
    [1234.5, 'PLN', '1 234,50 zł'],
    [0, 'VND', '0 ₫'],
    [-20000, 'VND', '-20,000 ₫'],
    [null, 'VND', ''],
    ['', 'USD', ''],
    [1500, undefined, '1,500'],
    [1500, 'dong', '1,500'],
  ])('writes %s %s as %s', (amount, currency, text) => {
    expect(plain(pipe.transform(amount, currency))).toBe(text);
  });

  it('lets the caller shorten amounts in dong alone', () => {
    expect(pipe.transform(150000, 'VND', '', '', 'K')).toBe('150K');
    expect(pipe.transform(150000, 'KRW', '', '', 'K')).toBe('₩150,000');
  });
});
