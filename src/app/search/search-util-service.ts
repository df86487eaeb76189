import { Injectable } from '@angular/core';

import { Locale } from '@/core/records/common';

import type { AutocompleteSetup, PerLanguage } from './elastic-search-service';

/** With the marks apart: letters that only Vietnamese has, or any vowel with a tone. */
const vietnamese = /đ|[aeo]\u0302|a\u0306|[ou]\u031b|[aeiouy][\u0302\u0306\u031b]?[\u0300\u0301\u0303\u0309\u0323]/iu;

/** The first script that a text holds decides its language. */
const scripts: [Locale, (text: string) => boolean][] = [
  ['ko', (text) => /\p{Script=Hangul}/u.test(text)],
  ['vi', (text) => vietnamese.test(text.normalize('NFD'))],
  ['ja', (text) => /[\p{Script=Katakana}\p{Script=Hiragana}]/u.test(text)],
  ['zh', (text) => /\p{Script=Han}/u.test(text)],
  ['th', (text) => /\p{Script=Thai}/u.test(text)],
];

const scripted = /[\p{Script=Han}\p{Script=Latin}\p{Script=Katakana}\p{Script=Hiragana}\p{Script=Thai}]/u;

/** Whether and in which language to suggest for a typed text. */
@Injectable({ providedIn: 'root' })
export class SearchUtilService {
  /** False while a Korean syllable is still being composed. */
  checkLocale = (text: string): boolean => /[가-힣a-z0-9\s]$/i.test(text) || scripted.test(text);

  getMinScore = (scores: PerLanguage<number>, text: string) => entryFor(scores, text);
  getIndex = (names: PerLanguage<string>, text: string) => entryFor(names, text);

  /** The address and body of the question for a text; nothing where its language has no index. */
  questionFor(setup: AutocompleteSetup, text: string): { url: string; body: unknown } | undefined {
    const index = this.getIndex(setup.indexes, text);
    if (!index) return undefined;
    const values: Record<string, string> = {
      // Inside a JSON string already: typed quotes must not end it.
      text: JSON.stringify(text).slice(1, -1),
      min_score: String(this.getMinScore(setup.locale_min_score, text) ?? 0),
      index,
    };
    const fill = (template: string) =>
      template.replace(/:(text|min_score|index)/gi, (_, name: string) => values[name.toLowerCase()]);
    return { url: setup.search_url.replace(/:index/gi, () => index), body: JSON.parse(fill(setup.search_query)) };
  }
}

function entryFor<T>(entries: PerLanguage<T>, text: string): T | undefined {
  const found = scripts.find(([locale, holds]) => entries[locale] && holds(text));
  return entries[found?.[0] ?? 'en'];
}
