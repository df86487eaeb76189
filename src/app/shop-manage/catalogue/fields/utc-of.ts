/** A moment of a field as the backend keeps it; none for an emptied field. */
export const utcOf = (local: string | null | undefined): string | null =>
  local ? new Date(local).toISOString() : null;
