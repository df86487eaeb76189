/** The names of the lists that each record of a kind has. */
export const listsOf = (model: object): string[] =>
  Object.entries(model).flatMap(([name, value]) => (Array.isArray(value) ? name : []));

/** Backend and live database leave out lists that are empty; here they come back. */
export function putBack(lists: readonly string[], record: object | null | undefined): void {
  for (const list of record ? lists : []) (record as Record<string, unknown>)[list] ??= [];
}
