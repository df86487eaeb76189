import { User } from '@/core/records/user';

export type QuestionFault = 'offline' | 'no-text' | 'unproved-number';

/** Why a question can't be sent yet. Whoever signed in through a provider is known by more than a number. */
export function questionFault(isOffline: boolean, comment: string, user?: User): QuestionFault | undefined {
  const isProved = user?.telephone_verified_at && user.calling_code && user.telephone;
  if (isOffline) return 'offline';
  if (!comment) return 'no-text';
  return user?.provider || isProved ? undefined : 'unproved-number';
}
