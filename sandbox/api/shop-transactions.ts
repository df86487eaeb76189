import type { City } from '../city/city';
import { daysFrom, stamp } from '../city/dates';
import type { Shop } from '../city/records';
import { easy } from '../city/streets';
import { said } from '../city/words';
import type { Book, ShopTransaction } from './book';
import { routes, signedIn, type Ask } from './context';
import { paged } from './resource';
import { runsShop } from './rights';

type Movement = Pick<ShopTransaction, 'category' | 'point'> & { note?: string };

/** Adds to what a shop has with the operator, or takes from it, and writes down how. */
export function moveBizMoney({ city, book, now }: Pick<Ask, 'city' | 'book' | 'now'>, shop: Shop, movement: Movement) {
  const before = shop.point;
  city.shops.change(shop, { point: before + movement.point });
  return book.shopTransactions.add({
    note: '',
    ...movement,
    shop_id: shop.id,
    status: 'completed',
    before,
    created_at: stamp(now),
  });
}

const lately: [days: number, category: string, most: number][] = [
  [-2, 'review-point', -12_000],
  [-5, 'advertising', -150_000],
  [-9, 'charge', 500_000],
  [-13, 'review-point', -8_000],
  [-20, 'advertising', -150_000],
  [-27, 'charge', 300_000],
];

/** How the shops came to what they have today. */
export function openAccounts(book: Book, city: City, now = new Date()): void {
  const open = city.shops.all().map((shop) => ({ shop, balance: shop.point }));
  const past = lately.flatMap(([days, category, most]) =>
    open.map((account) => {
      const { shop } = account;
      const point = category === 'review-point' ? most - 1000 * (shop.id % 7) : most;
      const before = (account.balance -= point);
      const created_at = stamp(daysFrom(now, days));
      return { shop_id: shop.id, status: 'completed', category, point, note: '', before, created_at };
    }),
  );
  for (const movement of past.reverse()) book.shopTransactions.add(movement);
}

/** The records of the shops that somebody runs, newest first, in which a text stands. */
export function recordsOfShops<T extends { id: number; shop_id: number }>(
  ask: Ask,
  records: T[],
  textOf: (record: T) => string = () => '',
): { record: T; shop: Shop }[] {
  const user = signedIn(ask);
  const wanted = easy(ask.query['search_text'] ?? '');
  return records.reverse().flatMap((record) => {
    const shop = ask.city.shops.get(record.shop_id);
    if (!shop || !runsShop(shop, user)) return [];
    const words = `${record.id} ${shop.name} ${said(shop, 'name', ask.locale)} ${textOf(record)}`;
    return easy(words).includes(wanted) ? [{ record, shop }] : [];
  });
}

export const shopTransactions = routes({
  'GET /shop-transactions-mass': (ask) => {
    const found = recordsOfShops(ask, ask.book.shopTransactions.all(), ({ note }) => note);
    const { data, ...page } = paged(found, ask.query);
    return {
      ...page,
      data: data.map(({ record: { before, shop_id: _, ...record }, shop }) => ({
        ...record,
        shop: { id: shop.id, name: said(shop, 'name', ask.locale) },
        histories: [
          {
            before_shop_point: before,
            change_shop_point: record.point,
            final_shop_point: before + record.point,
            created_at: record.created_at,
          },
        ],
      })),
    };
  },
});
