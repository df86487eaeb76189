import { Injectable } from '@angular/core';

@Injectable({ providedIn: 'root' })
export class UrlService {
  /**
   * The query text of a notification as a record: `a=1&b[]=2&b[]=3` gives `{ a: '1', 'b[]': ['2', '3'] }`.
   * Names and values are taken as they stand, without decoding.
   */
  createObjFromURI(query: string): Record<string, string | string[] | undefined> {
    const record: Record<string, string | string[] | undefined> = {};
    for (const piece of query.split('&')) {
      if (!piece) continue;
      const [name, ...rest] = piece.split('=');
      const value = rest.length ? rest.join('=') : undefined;
      if (name.includes('[]')) {
        record[name] = [...((record[name] as string[] | undefined) ?? []), value ?? ''];
      } else record[name] = value;
    }
    return record;
  }
}
