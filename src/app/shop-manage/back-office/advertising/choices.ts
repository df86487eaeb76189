import { Id } from '@/core/records/common';
import { sameId } from '@/core/records/same-id';
import { Choice } from '@/shop-manage/catalogue/fields/choice';

type Named = { id?: Id; name?: string };

/**
 * The choices of a select. A chosen record that isn't among the offered ones is added by its name, or by its id once it
 * is clear that nobody knows the name.
 */
export function choices(offered: Named[] | undefined, chosen?: Id, name?: string): Choice[] {
  const isOffered = !chosen || offered?.some(({ id }) => sameId(id, chosen));
  const own = isOffered || (!offered && !name) ? [] : [{ id: chosen, name: name ?? String(chosen) }];
  return [...(offered ?? []), ...own].map((one) => ({ value: one.id!, text: one.name }));
}
