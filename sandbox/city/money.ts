/** "150,000 ₫": amounts inside texts that the city sends look as the app writes its own. */
export function money(amount: number, currency = 'VND'): string {
  const digits = currency === 'VND' ? 0 : 2;
  const format = new Intl.NumberFormat('vi', {
    style: 'currency',
    currency,
    currencyDisplay: 'narrowSymbol',
    minimumFractionDigits: digits,
  });
  return format.format(amount).replace(/\./g, ',');
}
