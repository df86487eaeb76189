import { Locale, TranslationRow } from '@/core/records/common';

/** What a record is called in a language, or else in Korean. */
export function nameIn(
  language: string | null,
  { name = '', translations }: { name?: string; translations?: TranslationRow[] } = {},
): string {
  const row = translations?.find(({ column }) => column === 'name');
  return row?.[language as Exclude<Locale, 'ko'>] || name;
}
