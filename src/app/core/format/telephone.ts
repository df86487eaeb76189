import { Pipe, PipeTransform } from '@angular/core';

/** Drops the leading zero, with which a number doesn't connect behind a country's code. */
export const nationalNumber = (telephone: string | number | null | undefined): string =>
  String(telephone ?? '').replace(/^0/, '');

interface Reachable {
  calling_code?: string | null;
  telephone?: string | null;
}

/** How somebody is called from anywhere: "+84901234567". */
export const internationalNumber = ({ calling_code, telephone }: Reachable): string =>
  `+${calling_code ?? ''}${nationalNumber(telephone)}`;

/** By the count of digits: how many stand in brackets, how many before the dash, and how many are left out. */
const layouts: Record<number, { area: number; first: number; skip?: number }> = {
  8: { area: 1, first: 3 },
  9: { area: 2, first: 3 },
  10: { area: 2, first: 4 },
  11: { area: 4, first: 4 },
  12: { area: 2, first: 4, skip: 3 },
};

/** A stored national number as people read it: "+84 (90) 123-4567". */
@Pipe({ name: 'telephone' })
export class TelephonePipe implements PipeTransform {
  transform(number: string | number | null | undefined, callingCode?: string | number | null): string {
    const national = nationalNumber(number);
    const digits = national.trim().replace(/^\+/, '');
    const layout = layouts[digits.length];
    if (!layout || !/^\d+$/.test(digits)) return national;
    const rest = digits.slice(layout.skip);
    const local = rest.slice(layout.area);
    const text = `(${rest.slice(0, layout.area)}) ${local.slice(0, layout.first)}-${local.slice(layout.first)}`;
    return callingCode ? `+${callingCode} ${text}` : text;
  }
}
