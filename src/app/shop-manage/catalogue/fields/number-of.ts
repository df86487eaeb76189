export const isEmpty = (typed: unknown): boolean => typed === null || typed === undefined || typed === '';

/** A field gives texts; the backend takes numbers, and none for an emptied field. */
export const numberOf = (typed: unknown): number | null => (isEmpty(typed) ? null : Number(typed));
