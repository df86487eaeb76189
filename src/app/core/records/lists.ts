/**
 * Puts back the empty lists that some backends leave out. Only for answers that are read and never saved: a record goes
 * back as it came.
 */
export function putBack(lists: readonly string[], record: object | null | undefined): void {
  for (const list of record ? lists : []) (record as Record<string, unknown>)[list] ??= [];
}
