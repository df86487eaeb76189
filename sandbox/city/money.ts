const formats = new Map<string, Intl.NumberFormat>();
/** Currencies without small coins, each with the language whose way of writing it is used. */
const whole: Record<string, string> = { VND: 'vi', KRW: 'ko', PHP: 'es-PH', IDR: 'id', THB: 'th' };

function format(currency: string): Intl.NumberFormat {
  const known = formats.get(currency);
  if (known) return known;
  const style = { style: 'currency', currencyDisplay: 'narrowSymbol' } as const;
  const digits = currency in whole ? { maximumFractionDigits: 0 } : {};
  const made = new Intl.NumberFormat(whole[currency] ?? 'en-US', { ...style, ...digits, currency });
  formats.set(currency, made);
  return made;
}

const codeOf = (currency: string) => (/^[A-Z]{3}$/.test(currency) ? currency : 'VND');

/** "150,000 ₫", "$28.10": amounts inside texts that the city sends look as the app writes its own. */
export function money(amount: number, currency = 'VND'): string {
  const text = format(codeOf(currency)).format(amount);
  return codeOf(currency) in whole ? text.replace(/\./g, ',') : text;
}

/** What one point of a customer takes off an order, in đồng. */
export const pointWorth = 10;

/** A share of an amount, in points. */
export const pointsOf = (amount: number, percent: number): number => Math.round((amount * percent) / 100 / pointWorth);

/** To the smallest coin. */
export function rounded(amount: number, currency: string): number {
  const coins = 10 ** (format(codeOf(currency)).resolvedOptions().maximumFractionDigits ?? 0);
  return Math.round(amount * coins) / coins;
}
