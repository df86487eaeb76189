import type { City } from '../city/city';
import { isManager } from '../city/product-view';
import type { Realtime } from '../realtime/realtime';

/** Keeps the live database told who runs what: its rules ask there. */
export function tellRights(city: City, { tree }: Realtime): void {
  const tell = () => {
    const rights: Record<string, unknown> = {};
    for (const person of city.people.all()) if (isManager(person)) rights[`${person.id}/manager`] = true;
    for (const { id, user_id, master_user_id } of city.shops.all()) {
      for (const user of [user_id, master_user_id]) rights[`${user}/shops/${id}`] = true;
    }
    for (const { id, owner_id } of city.agencies.all()) rights[`${owner_id}/agencies/${id}`] = true;
    tree.set('rights', null);
    tree.update('rights', rights);
  };
  let isLate = false;
  // Scenes change a thousand shops at once.
  const tellSoon = () => {
    if (isLate) return;
    isLate = true;
    queueMicrotask(() => {
      isLate = false;
      tell();
    });
  };
  for (const table of [city.people, city.shops, city.agencies]) table.changed = tellSoon;
  tell();
}
