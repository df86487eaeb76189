import { noAnswer, notSignedIn } from '@/core/records/common';

/**
 * Whether the backend has refused the request itself. After a sign-out it refuses everything, which tells nothing. Of a
 * request that isn't quiet, a failure of the backend counts, too.
 */
export const isDenied = (reason: unknown) =>
  typeof reason === 'string' && reason !== noAnswer && reason !== notSignedIn;

/** For `catch`: resolves to undefined after a refusal, and still rejects after a lost answer or a sign-out. */
export const letDenialsPass = (reason: unknown): undefined => {
  if (!isDenied(reason)) throw reason;
};
