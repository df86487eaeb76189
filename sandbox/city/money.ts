const formats = new Map<string, Intl.NumberFormat>();

function format(currency: string): Intl.NumberFormat {
  const known = formats.get(currency);
  if (known) return known;
  const style = { style: 'currency', currencyDisplay: 'narrowSymbol' } as const;
  const made = new Intl.NumberFormat('vi', { ...style, currency });
  formats.set(currency, made);
  return made;
}

/** "150,000 ₫": amounts inside texts that the city sends look as the app writes its own. */
export const money = (amount: number, currency = 'VND'): string =>
  format(/^[A-Z]{3}$/.test(currency) ? currency : 'VND')
    .format(amount)
    .replace(/\./g, ',');
