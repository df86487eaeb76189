/** Sorts fields by name: a backend may send them in another order after each save. */
const inOrder = (_: string, value: unknown) =>
  value && typeof value === 'object' && !Array.isArray(value)
    ? Object.fromEntries(Object.entries(value).sort())
    : value;

/** For comparing: "7" is the same as 7, and an empty field or a switch that is off the same as none. */
const textOf = (value: unknown): string =>
  typeof value === 'object' && value !== null
    ? JSON.stringify(value, inOrder)
    : String(((value === false ? '' : value) as string | number | null | undefined) ?? '');

/** The names of the fields in which `after` differs from `before`. */
export function changes<T extends object>(before: Partial<T>, after: T): (keyof T)[] {
  return (Object.keys(after) as (keyof T)[]).filter((name) => textOf(before[name]) !== textOf(after[name]));
}

/** Whether a stored record says all that was sent. */
export const isSame = (record: object, sent: object): boolean =>
  (Object.entries(sent) as [never, unknown][]).every(([name, value]) => isStored(record[name], value));

const isRecord = (value: unknown): value is Record<string, unknown> => typeof value === 'object' && value !== null;

/** Empty, or the 0 that backends put in its place. */
const isNone = (value: unknown) => Number(value ?? 0) === 0;

/**
 * Whether the backend has stored what was sent. It may have trimmed texts, and given new rows of a list an id, a place
 * and a time zone. Any other field that was sent empty and is filled now was changed by somebody.
 */
function isStored(stored: unknown, sent: unknown): boolean {
  if (Array.isArray(sent)) {
    const rows = sent.filter((row: { status?: string }) => row.status !== 'removed');
    const has = (row: unknown) => (stored as unknown[]).some((one) => isStored(one, row));
    return Array.isArray(stored) && stored.length === rows.length && rows.every(has);
  }
  if (!isRecord(stored) || !isRecord(sent))
    return (isNone(stored) && isNone(sent)) || textOf(stored).trim() === textOf(sent).trim();
  const isGiven = (name: string) =>
    isNone(sent[name]) && (isNone(stored[name]) || ['id', 'sort', 'timezone'].includes(name));
  return Object.keys(sent).every((name) => !(name in stored) || isGiven(name) || isStored(stored[name], sent[name]));
}

/** The fields of which the record holds what was sent. Their values are the record's, which may have none for a 0. */
export function storedOf<T extends object>(record: T, sent: Partial<T>): Partial<T> {
  const names = (Object.keys(sent) as (keyof T)[]).filter((name) => isStored(record[name], sent[name]));
  return Object.fromEntries(names.map((name) => [name, record[name]])) as Partial<T>;
}

/** Only the fields that I changed. */
export const changesOf = <T extends object>(before: Partial<T>, mine: T): Partial<T> =>
  Object.fromEntries(changes(before, mine).map((name) => [name, mine[name]])) as Partial<T>;

/**
 * The record as others have left it (`theirs`), with what I changed since `before`: for a backend that takes only whole
 * records, so that nobody's changes are undone.
 *
 *   merge({ price: 5, stock: 9 }, { price: 6, stock: 9 }, { price: 5, stock: 2 }) // { price: 6, stock: 2 }
 */
export function merge<T extends object>(before: Partial<T>, mine: T, theirs: T): T {
  return { ...theirs, ...changesOf(before, mine) };
}

/** The fields that both of us changed, and not to the same. */
export function changedByBoth<T extends object>(before: Partial<T>, mine: T, theirs: T): (keyof T)[] {
  const [byMe, byThem] = [changes(before, mine), changes(before, theirs)];
  return byMe.filter((name) => byThem.includes(name) && textOf(mine[name]) !== textOf(theirs[name]));
}
