/** A field gives texts; the backend takes numbers, and none for an emptied field. */
export const numberOf = (typed: unknown): number | null =>
  typed === null || typed === undefined || typed === '' ? null : Number(typed);
