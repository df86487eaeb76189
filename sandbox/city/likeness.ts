import type { Product, Translated } from './records';
import { locales, said } from './words';

/**
 * The letters alone: without case, accents, spaces and signs. Korean syllables fall apart into their letters, so
 * that a word is found while its last syllable is still being typed, and both kinds of kana are one.
 */
const letters = (text: string): string =>
  text
    .toLowerCase()
    .normalize('NFD')
    .replace(/đ/g, 'd')
    .replace(/[^\p{L}\p{N}]/gu, '')
    .replace(/[\u30a1-\u30f6]/g, (kana) => String.fromCharCode(kana.charCodeAt(0) - 96));

interface Compared {
  whole: string;
  /** The text from each of its words on. */
  from: string[];
}

function compared(text: string): Compared {
  const words = text.split(/[\s,、/()-]+/).map(letters);
  return { whole: words.join(''), from: words.map((_, i) => words.slice(i).join('')) };
}

/** The catalogue's texts, each taken apart once. */
const known = new Map<string, Compared>();

function ofCatalogue(text: string): Compared {
  const found = known.get(text) ?? compared(text);
  known.set(text, found);
  return found;
}

/** From this value on a text holds the typed words; below, it is only similar. */
export const surely = 0.6;

/**
 * How well a text of the catalogue answers what somebody typed: 1 when it is the same, less for a beginning, a word
 * within, all words in another order, one wrong letter, and 0 when it has nothing to do with it.
 *
 *   const like = likeness('bun cha');
 *   like('Bún chả Hà Nội'); // 0.9
 */
export function likeness(typed: string): (text: string) => number {
  const { whole } = compared(typed);
  const words = typed.split(/\s+/).map(letters).filter(Boolean);
  // A short Latin word says nothing inside another one: there is "tea" in every "steak".
  const isInside = !/^[a-z0-9]{1,3}$/.test(whole);
  return (text) => {
    if (!whole || !text) return 0;
    const own = ofCatalogue(text);
    if (own.whole === whole) return 1;
    if (own.whole.startsWith(whole)) return 0.9;
    if (own.from.some((rest) => rest.startsWith(whole))) return 0.8;
    if (isInside && own.whole.includes(whole)) return 0.7;
    if (words.length > 1 && words.every((word) => own.from.some((rest) => rest.startsWith(word)))) return surely;
    return whole.length > 4 && isNearlyIn(own.whole, whole) ? 0.5 : 0;
  };
}

/** The same for a field of a record, in whichever language answers best. */
export const likenessOf = <T extends Translated>(
  like: (text: string) => number,
  record: T,
  column: keyof T & string = 'name',
): number => Math.max(...locales.map((locale) => like(said(record, column, locale))));

/** Limits what other fields count, so that they never beat the name. */
export const aside = (like: number): number => Math.min(like, surely);

/** By its name and by what it is made of. */
export const likenessOfProduct = (like: (text: string) => number, product: Product): number =>
  Math.max(likenessOf(like, product), aside(likenessOf(like, product, 'description')));

/** Whether a text holds a word with at most one letter wrong, missing or too many. */
function isNearlyIn(text: string, word: string): boolean {
  if (word.length > text.length + 1) return false;
  // How many letters differ between the word's beginnings and what the text holds up to here.
  const wrong = Array.from({ length: word.length + 1 }, (_, i) => i);
  for (const letter of text) {
    let before = 0;
    for (let i = 1; i <= word.length; i++) {
      const same = before + (word[i - 1] === letter ? 0 : 1);
      before = wrong[i]!;
      wrong[i] = Math.min(same, before + 1, wrong[i - 1] + 1);
    }
    if (wrong[word.length] <= 1) return true;
  }
  return false;
}

/** Those that hold what was typed, the best first; when none does, those that nearly do. */
export function likeliest<T>(rows: readonly T[], like: (row: T) => number): { row: T; like: number }[] {
  const found = rows
    .map((row) => ({ row, like: like(row) }))
    .filter((one) => one.like > 0)
    .sort((a, b) => b.like - a.like);
  const sure = found.filter((one) => one.like >= surely);
  return sure.length ? sure : found;
}
