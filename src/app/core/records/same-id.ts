import { Id } from './common';

type MaybeId = Id | null | undefined;

/**
 * Ids arrive as numbers from the backend and as text from the realtime database and the router.
 *
 *   sameId(12, '12') // true
 *   sameId(undefined, undefined) // false: two missing ids aren't the same
 */
export function sameId(a: MaybeId, b: MaybeId): boolean {
  return a != null && b != null && a !== '' && String(a) === String(b);
}
