/** The backend sends numbers, the realtime database and the router texts; compare with `sameId`. */
export type Id = number | string;

/**
 * To add a language, begin here. The compiler then names most of what it needs, but not `languages` in tools/texts.mjs,
 * nor the lists to choose from: search for "Tiếng Việt" and "베트남어".
 */
export type Locale = 'ko' | 'en' | 'vi' | 'ja' | 'zh' | 'th';

/** What every paged list of the backend answers. */
export interface Paged<T> {
  data: T[];
  total: number;
}

/** A picture or file of a record; `status` tells the backend what to keep. */
export interface RecordFile {
  id?: Id;
  uid?: string;
  url?: string;
  name?: string;
  type?: string;
  status?: string;
}

/** One translated field of a catalogue record. */
export interface TranslationRow {
  id?: Id;
  column: string;
  vi?: string;
  en?: string;
  ja?: string;
  zh?: string;
  th?: string;
}

/** Failed requests reject with this text, the backend's message. */
export type ApiError = string;

/** The text when nobody answered; callers may show it. */
export const noAnswer: ApiError = '현재 네트워크 사정이 좋지 않습니다. 새로고침 하시거나 잠시후 다시 시도 부탁드립니다';

/** The text when nobody is signed in, unless the backend says more. */
export const notSignedIn: ApiError = 'Unauthenticated.';
