import { Injectable, Pipe, PipeTransform } from '@angular/core';

/** Fewest whole digits, fewest and most fraction digits: "1.0-0". */
const whole = '1.0-0';
const defaultLocale = 'en-US';

/** How each currency is written. What is missing comes from the caller, or is its usual digits and English. */
const currencies: Record<string, { digits?: string; locale?: string }> = {
  VND: { digits: whole, locale: 'vi' },
  PHP: { digits: whole, locale: 'es-PH' },
  NZD: { locale: 'en-NZ' },
  IDR: { digits: whole, locale: 'id' },
  MYR: { locale: 'en-MY' },
  SGD: { locale: 'en-SG' },
  USD: {},
  KRW: { digits: whole, locale: 'ko' },
  THB: { digits: whole, locale: 'th' },
  PLN: { locale: 'pl' },
};

const formats = new Map<string, Intl.NumberFormat>();

/** Making a formatter takes far longer than using it, and a long list shows hundreds of amounts. */
function formatOf(locale: string, digits: string, currency?: string): Intl.NumberFormat {
  const key = `${locale} ${digits} ${currency}`;
  let format = formats.get(key);
  if (!format) {
    const [integer, least, most] = digits.split(/[.-]/).map(Number);
    format = new Intl.NumberFormat(locale, {
      ...(currency && { style: 'currency', currency, currencyDisplay: 'narrowSymbol' }),
      ...(digits && { minimumIntegerDigits: integer, minimumFractionDigits: least, maximumFractionDigits: most }),
      useGrouping: 'always',
    });
    formats.set(key, format);
  }
  return format;
}

/** An amount as the app writes its currency. Whole-number currencies are grouped with "," whatever their locale. */
@Injectable({ providedIn: 'root' })
@Pipe({ name: 'mycurrency' })
export class MycurrencyPipe implements PipeTransform {
  transform(
    amount: number | string | null | undefined,
    currency: string | null | undefined,
    digits = '',
    locale = '',
    suffix = '',
  ): string {
    if (amount === null || amount === undefined || amount === '') return '';
    const value = Number(amount);
    if (currency === 'VND' && suffix) return formatOf(defaultLocale, whole).format(value / 1000) + suffix;

    const own = currencies[currency ?? ''] ?? {};
    const shape = own.digits ?? digits;
    // A missing or invalid currency leaves the bare number.
    const code = /^[A-Z]{3}$/i.exec(currency ?? '')?.[0];
    const text = formatOf(own.locale ?? (locale || defaultLocale), shape, code).format(value);
    return shape === whole ? text.replaceAll('.', ',') : text;
  }
}
