import type { RequestContext } from './context';

/** By which sign-in each order, job and question was brought to where it is, and when. */
const moves = new WeakMap<object, { by: string; at: number }>();

export const noteMove = ({ token }: RequestContext, record: object) =>
  void moves.set(record, { by: token, at: Date.now() });

/** The same phone may ask for its step again and is answered as the first time: perhaps that answer never reached it. */
export const isRepeated = ({ token }: RequestContext, record: { status: unknown }, to: unknown): boolean =>
  to === record.status && moves.get(record)?.by === token;

/** How long a phone has to write its change into the live database, in milliseconds; after that, others do it. */
const patience = 5000;

export const isOverdue = (record: object): boolean => Date.now() - (moves.get(record)?.at ?? 0) > patience;
