import { Injectable } from '@angular/core';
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

@Injectable()
export class TextLoader implements TranslateLoader {
  getTranslation(language: string): Observable<TextTable> {
    // The Korean table maps each key to itself, as a missing entry does: nothing to fetch.
    if (language === 'ko') return of({});
    return defer(async () => {
      const answer = await fetch(`assets/i18n/${language}.json`);
      if (!answer.ok) throw new Error(`No texts for ${language}: ${answer.status}`);
      return (await answer.json()) as TextTable;
    });
  }
}

/**
 * A key without an entry is its own text. A value takes the place of its name in the key
 * ("stock개 남았어요") or stands before it ("할인"), so nobody composes Korean sentences by hand.
 */
@Injectable()
export class KeyAsText implements MissingTranslationHandler {
  handle({ key, interpolateParams }: MissingTranslationHandlerParams): string {
    return Object.entries((interpolateParams ?? {}) as Record<string, string | number>).reduce(
      (text, [name, value]) => (text.includes(name) ? text.replace(name, () => String(value)) : `${value}${text}`),
      key,
    );
  }
}

export const provideTexts = () =>
  provideTranslateService({
    loader: provideTranslateLoader(TextLoader),
    missingTranslationHandler: provideMissingTranslationHandler(KeyAsText),
    retry: { count: 2, delay: 300 },
  });
