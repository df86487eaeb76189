import { Id } from '@/core/records/common';
import { sameId } from '@/core/records/same-id';

import { ShopComment } from './records';

type Person = { id?: Id } | null | undefined;

/** How much of a review somebody sees: "blind" ones are hidden from all, "withheld" ones are for the shop's owner. */
export type Sight = 'full' | 'blind' | 'withheld';

/** The owner and the representative manager. */
export const runsShop = (user: Person, ownerId?: Id, masterId?: Id): boolean =>
  !!user && (sameId(user.id, ownerId) || sameId(user.id, masterId));

export function sightOf(review: ShopComment, user: Person, ownerId?: Id, masterId?: Id): Sight {
  if (review.is_blind) return 'blind';
  const isFor = runsShop(user, ownerId, masterId) || (!!user && sameId(user.id, review.user_id));
  return review.is_owner && !isFor ? 'withheld' : 'full';
}

/** Strangers read no more than the beginning of a name. */
export const maskedName = ({ user_name }: ShopComment): string => `${(user_name ?? '').slice(0, 2)}***`;

/** The translation if there is one, for places with room for one text. */
export const readText = ({ trans_text, comment }: ShopComment): string => trans_text || comment || '';
