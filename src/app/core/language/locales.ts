import { Locale } from '../records/common';

export const locales: readonly Locale[] = ['ko', 'en', 'vi', 'ja', 'zh', 'th'];

export const isLocale = (code: unknown): code is Locale => locales.includes(code as Locale);

/** A tag such as vi-VN or zh-Hant-TW as one of the six; any other, or none, is English. */
export function localeOf(tag: string | null | undefined): Locale {
  const code = tag?.split('-')[0].toLowerCase();
  return isLocale(code) ? code : 'en';
}
