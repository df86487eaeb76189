export const isEmpty = (typed: unknown): boolean => typed === null || typed === undefined || typed === '';

/** A field gives texts; the backend takes numbers, and null for an emptied field. What it didn't send stays out. */
export const numberOf = (typed: unknown): number | null | undefined =>
  typed === undefined ? undefined : isEmpty(typed) ? null : Number(typed);
