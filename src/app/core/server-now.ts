let ahead = 0;

/** The live database tells by how many milliseconds the servers' clock is ahead of this one. */
export function followClock(milliseconds: number): void {
  ahead = milliseconds;
}

/** The servers' time, by which orders, prices and messages are stamped; clocks of phones go wrong. */
export const serverNow = (): number => Date.now() + ahead;
