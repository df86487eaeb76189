import { Id } from '@/core/records/common';
import { sameId } from '@/core/records/same-id';
import { Choice } from '@/shop-manage/catalogue/fields/choice';

type Named = { id?: Id; name?: string };

/**
 * What a select offers, once that is known, and what is chosen without being offered: by its name, or by its id
 * where nobody knows that.
 */
export function choices(offered: Named[] | undefined, chosen?: Id, name?: string): Choice[] {
  const isOffered = !chosen || offered?.some(({ id }) => sameId(id, chosen));
  const own = isOffered || (!offered && !name) ? [] : [{ id: chosen, name: name ?? String(chosen) }];
  return [...(offered ?? []), ...own].map((one) => ({ value: one.id!, text: one.name }));
}
