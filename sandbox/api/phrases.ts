import { readFileSync, readdirSync } from 'node:fs';

import type { Locale } from '../../src/app/core/records/common';

const folder = new URL('../../i18n/', import.meta.url);
const rows = new Map(
  readdirSync(folder)
    .filter((name) => name.endsWith('.json'))
    .flatMap((name) =>
      Object.entries(
        JSON.parse(readFileSync(new URL(name, folder), 'utf8')) as Record<string, Partial<Record<Locale, string>>>,
      ),
    ),
);

/** Fixed sentences are said in Korean, and the app looks them up; a push message has nobody to do that on its way. */
export const phraseIn = (locale: Locale, text: string): string =>
  rows.get(text)?.[locale] ??
  text
    .split('\n')
    .map((line) => rows.get(line)?.[locale] ?? line)
    .join('\n');
