import { User } from '@/core/records/user';

export type QuestionFault = 'offline' | 'no-text' | 'unverified-number';

/** Why a question can't be sent yet. Users who signed in through a provider need no verified number. */
export function questionFault(isOffline: boolean, comment: string, user?: User): QuestionFault | undefined {
  const isVerified = user?.telephone_verified_at && user.calling_code && user.telephone;
  if (isOffline) return 'offline';
  if (!comment) return 'no-text';
  return user?.provider || isVerified ? undefined : 'unverified-number';
}
