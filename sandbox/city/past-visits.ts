import { usualSettings, type Tables } from '../api/tables';
import type { City } from './city';
import { daysFrom, stamp } from './dates';
import { dice } from './dice';
import { ids } from './people';

const days = 45;

/** The push token of a guest's phone. */
const phone = (number: number) => (number * 2_654_435_761).toString(36);

const notes: [shop: number, customer: number, memo: string, is_block?: boolean][] = [
  [1, ids.customer, 'Khách quen, thích nhiều rau thơm'],
  [1, 168, 'Không ăn cay. Gọi trước khi tới, cổng hay khoá.'],
  [1, 107, 'Đặt hai lần rồi không nhận hàng', true],
  [4, ids.customer2, '매운맛 조금만. 문 앞에 두고 벨 눌러 달라고 하심'],
];

/** Who called, asked and liked something in the past weeks. A day that is over looks the same whenever the city starts. */
export function openVisits(tables: Tables, city: City, now = new Date()): void {
  for (const [shop_id, user_id, memo, is_block = false] of notes) {
    tables.customerNotes.add({ shop_id, user_id, memo, is_block });
  }
  const people = city.people.all().filter(({ id, roles }) => id > ids.manager && !roles.length);
  // Not everybody wants vouchers.
  for (const { id } of people) if (id % 9 === 0) tables.settings.set(id, { ...usualSettings, is_coupon: false });
  const liked = new Set<string>();
  for (let day = -days; day < 0; day++) {
    const date = daysFrom(now, day);
    const midnight = Date.parse(`${stamp(date).slice(0, 10)}T00:00:00+07:00`);
    for (const shop of city.shops.all()) {
      const throws = dice(shop.id * 100_003 + midnight / 86_400_000);
      const isOwned = shop.user_id === ids.owner || shop.user_id === ids.owner2;
      for (let left = throws(isOwned ? 6 : 2); left > 0; left--) {
        const isGuest = throws(4) === 0;
        const user_id = isGuest ? null : people[throws(people.length)].id;
        if (user_id === shop.user_id) continue;
        const visit = { shop_id: shop.id, user_id, device_token: isGuest ? phone(1 + throws(40)) : '' };
        const at = stamp(new Date(midnight + (8 * 3600 + throws(50_000)) * 1000));
        const kind = throws(10);
        if (kind < 6) {
          const category = ['call_purchase', 'call_purchase', 'question_purchase', 'grab_purchase'][throws(4)];
          tables.events.add({ ...visit, category, created_at: at });
          continue;
        }
        const dishes = city.products.of(shop.id);
        const product_id = kind < 8 || !dishes.length ? null : dishes[throws(dishes.length)].id;
        const like = `${shop.id} ${product_id} ${user_id} ${visit.device_token}`;
        if (!liked.has(like)) tables.likes.add({ ...visit, product_id, updated_at: at });
        liked.add(like);
      }
    }
  }
}
