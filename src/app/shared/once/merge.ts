/** In which order a record's fields come says nothing: a backend may send them otherwise after each save. */
const inOrder = (_: string, value: unknown) =>
  value && typeof value === 'object' && !Array.isArray(value)
    ? Object.fromEntries(Object.entries(value).sort())
    : value;

/** A typed "7" is the 7 that was there, and an emptied field is none. */
const textOf = (value: unknown): string =>
  typeof value === 'object' && value !== null
    ? JSON.stringify(value, inOrder)
    : String((value as string | number | boolean | null | undefined) ?? '');

/** The names of the fields in which `after` differs from `before`. */
export function changes<T extends object>(before: Partial<T>, after: T): (keyof T)[] {
  return (Object.keys(after) as (keyof T)[]).filter((name) => textOf(before[name]) !== textOf(after[name]));
}

/** Whether a stored record says all that was sent. */
export const isSame = (record: object, sent: object): boolean =>
  (Object.entries(sent) as [never, unknown][]).every(([name, value]) => isStored(record[name], value));

const isRecord = (value: unknown): value is Record<string, unknown> => typeof value === 'object' && value !== null;

/** Nothing typed, or what backends put in its place. */
const isNone = (value: unknown) => Number(value ?? 0) === 0;

/**
 * Backends cut off the blanks that phones write behind a word, and give new rows of a list an id, a place
 * and a time zone. Any other field that was sent empty and isn't now has been filled in by somebody.
 */
function isStored(stored: unknown, sent: unknown): boolean {
  if (Array.isArray(sent)) {
    const rows = sent.filter((row: { status?: string }) => row.status !== 'removed');
    const has = (row: unknown) => (stored as unknown[]).some((one) => isStored(one, row));
    return Array.isArray(stored) && stored.length === rows.length && rows.every(has);
  }
  if (!isRecord(stored) || !isRecord(sent)) return textOf(stored).trim() === textOf(sent).trim();
  const isGiven = (name: string) =>
    isNone(sent[name]) && (isNone(stored[name]) || ['id', 'sort', 'timezone'].includes(name));
  return Object.keys(sent).every((name) => !(name in stored) || isGiven(name) || isStored(stored[name], sent[name]));
}

/** What of a record is there as it was sent. */
export function storedOf<T extends object>(record: T, sent: Partial<T>): Partial<T> {
  const names = (Object.keys(sent) as (keyof T)[]).filter((name) => isStored(record[name], sent[name]));
  return Object.fromEntries(names.map((name) => [name, record[name]])) as Partial<T>;
}

/** Of my record only what I changed. */
export const changesOf = <T extends object>(before: Partial<T>, mine: T): Partial<T> =>
  Object.fromEntries(changes(before, mine).map((name) => [name, mine[name]])) as Partial<T>;

/**
 * A record as somebody else has left it, with my changes: what the backend takes only whole is sent so, and undoes
 * nothing. `before` is how I found it.
 *
 *   merge({ price: 5, stock: 9 }, { price: 6, stock: 9 }, { price: 5, stock: 2 }) // { price: 6, stock: 2 }
 */
export function merge<T extends object>(before: Partial<T>, mine: T, theirs: T): T {
  return { ...theirs, ...changesOf(before, mine) };
}

/** Where I would undo what somebody else did: both of us changed it, and not to the same. */
export function changedByBoth<T extends object>(before: Partial<T>, mine: T, theirs: T): (keyof T)[] {
  const [byMe, byThem] = [changes(before, mine), changes(before, theirs)];
  return byMe.filter((name) => byThem.includes(name) && textOf(mine[name]) !== textOf(theirs[name]));
}
