import { MonoTypeOperatorFunction, tap } from 'rxjs';

/**
 * Puts back the empty lists that some backends leave out. Only for answers that are read and never saved: a record goes
 * back as it came.
 */
export function putBack(lists: readonly string[], record: object | null | undefined): void {
  for (const list of record ? lists : []) (record as Record<string, unknown>)[list] ??= [];
}

/**
 * For an answer that has them under its own names.
 *
 *   this.http.get<CouponEdit>(api`/coupons/create`).pipe(withLists('myshops', 'type_options'))
 */
export const withLists = <T extends object>(...lists: (keyof T & string)[]): MonoTypeOperatorFunction<T> =>
  tap((answer) => putBack(lists, answer));
