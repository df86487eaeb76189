import { Locale, TranslationRow } from '@/core/records/common';

type Language = Exclude<Locale, 'ko'>;

interface Stored extends Partial<Record<`${Language}_name`, string | null>> {
  name?: string;
  translations?: TranslationRow[];
}

/**
 * A stored record as lists show it. Editors, and what the backend answers them, hold its Korean words with the others
 * beside them: in rows of translations, or in fields like `en_name`. Where a language has none, the Korean stay.
 */
export function inLanguage<T extends Stored>(language: string | null, record: T): T {
  const code = language as Language;
  const texts = [
    ['name', record[`${code}_name`]],
    ...(record.translations ?? []).map((row) => [row.column, row[code]]),
  ];
  return { ...record, ...(Object.fromEntries(texts.filter(([, text]) => text)) as Partial<T>) };
}

export const nameIn = (language: string | null, record: Stored = {}): string => inLanguage(language, record).name ?? '';
