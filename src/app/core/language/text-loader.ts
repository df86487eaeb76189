import { DOCUMENT, Injectable, inject } from '@angular/core';
import {
  MissingTranslationHandler,
  MissingTranslationHandlerParams,
  TranslateLoader,
  provideMissingTranslationHandler,
  provideTranslateLoader,
  provideTranslateService,
} from '@ngx-translate/core';
import { Observable, defer, of } from 'rxjs';

export type TextTable = Record<string, string>;

export async function fetchTable(name: string): Promise<TextTable> {
  const answer = await fetch(`assets/i18n/${name}.json`);
  if (!answer.ok) throw new Error(`No texts for ${name}: ${answer.status}`);
  return (await answer.json()) as TextTable;
}

@Injectable()
export class TextLoader implements TranslateLoader {
  readonly beginsAtHome = inject(DOCUMENT).location.pathname === '/';

  getTranslation(language: string): Observable<TextTable> {
    // The Korean table maps each key to itself, as a missing entry does: nothing to fetch.
    if (language === 'ko') return of({});
    const all = () => fetchTable(language);
    // Offline, the service worker may have only the whole table.
    return defer(() => (this.beginsAtHome ? fetchTable(`first/${language}`).catch(all) : all()));
  }
}

/**
 * A key without an entry is its own text. A value takes the place of its name in the key
 * ("stock개 남았어요") or stands before it ("할인"), so nobody composes Korean sentences by hand.
 * Where a Korean word has two meanings, the key tells after "|" which is meant: "일|요일" is "일" for Koreans, and
 * "Sun" in English.
 */
@Injectable()
export class KeyAsText implements MissingTranslationHandler {
  handle({ key, interpolateParams }: MissingTranslationHandlerParams): string {
    return Object.entries((interpolateParams ?? {}) as Record<string, string | number>).reduce(
      (text, [name, value]) => (text.includes(name) ? text.replace(name, () => String(value)) : `${value}${text}`),
      key.replace(/\|[가-힣]+$/, ''),
    );
  }
}

export const provideTexts = () =>
  provideTranslateService({
    loader: provideTranslateLoader(TextLoader),
    missingTranslationHandler: provideMissingTranslationHandler(KeyAsText),
    retry: { count: 2, delay: 300 },
  });
