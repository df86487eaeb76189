/** Paths and what they become; the database applies such a map whole or not at all. */
export type Updates = Record<string, unknown>;

/** A value of a record, or the place where the database server puts its own. */
export type ServerValue<T> = T | { readonly '.sv': unknown };

export const serverTime: ServerValue<number> = { '.sv': 'timestamp' };

/** Counts on the server, so that two writers never overwrite each other. */
export const increased = (by: number): ServerValue<number> => ({ '.sv': { increment: by } });

/** The database refuses `undefined` anywhere in a value, and whole records often hold some. */
export function withoutUndefined<T>(value: T): T {
  if (Array.isArray(value)) return value.map((entry) => withoutUndefined(entry ?? null) as unknown) as T;
  if (value === null || typeof value !== 'object') return value;
  return Object.fromEntries(
    Object.entries(value)
      .filter(([, entry]) => entry !== undefined)
      .map(([key, entry]) => [key, withoutUndefined(entry as unknown)]),
  ) as T;
}

/** Copies named fields of a record to below a path; a missing one is written as the empty text, never left out. */
export function copyFields<T extends object>(
  to: string,
  record: T,
  fields: readonly (keyof T & string)[],
  update: Updates,
): Updates {
  for (const field of fields) update[`${to}/${field}`] = record[field] ?? '';
  return update;
}

/** Drops paths that lie below others of the update, which the database would refuse. */
export function withoutParts(update: Updates): Updates {
  const isPart = (path: string) => {
    const keys = path.split('/');
    return keys.some((_, i) => i > 1 && keys.slice(0, i).join('/') in update);
  };
  return Object.fromEntries(Object.entries(update).filter(([path]) => !isPart(path)));
}
