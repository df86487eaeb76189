import type { City } from '../city/city';
import { daysFrom, stamp } from '../city/dates';
import { pointWorth } from '../city/money';
import type { Shop } from '../city/records';
import type { Tables, PlacedOrder, PointMove, ShopTransaction } from './tables';
import type { RequestContext } from './context';

type World = Pick<RequestContext, 'city' | 'tables' | 'now'>;

type Movement = Pick<ShopTransaction, 'category' | 'point'> & { note?: string };

/** Adds to a shop's biz money, or takes from it, and keeps a record of that. */
export function moveBizMoney({ city, tables, now }: World, shop: Shop, movement: Movement): ShopTransaction {
  const before = shop.point;
  city.shops.change(shop, { point: before + movement.point });
  return tables.shopTransactions.add({
    note: '',
    ...movement,
    shop_id: shop.id,
    status: 'completed',
    before,
    created_at: stamp(now),
  });
}

function movePoints({ city, tables, now }: World, order: PlacedOrder, category: PointMove['category'], point: number) {
  const person = city.people.get(order.user_id);
  if (!person || !point) return;
  city.people.change(person, { point: person.point + point });
  const { user_id, shop_id, id: order_id } = order;
  tables.pointMoves.add({ user_id, shop_id, order_id, category, status: 'completed', point, created_at: stamp(now) });
}

/** Paid before it was placed: what it costs is settled. */
export const isPrepaid = ({ payment_method }: PlacedOrder): boolean => payment_method === 'online-card';

/**
 * The money that an order moves: the customer's points, the shop's biz money, the card. Call the entry of each step
 * once, when the order takes it.
 */
export const booked = {
  placed: (world: World, order: PlacedOrder) => movePoints(world, order, 'order', -order.use_point),

  cancelled({ city, tables, now }: World, { id, user_id }: PlacedOrder) {
    const person = city.people.get(user_id);
    for (const spent of tables.pointMoves.of(user_id)) {
      if (spent.order_id !== id || spent.status === 'canceled') continue;
      tables.pointMoves.change(spent, { status: 'canceled' });
      if (person) city.people.change(person, { point: person.point - spent.point });
    }
    const paid = tables.invoices.of(user_id).find(({ order_id, status }) => order_id === id && status === 'paid');
    if (paid) tables.invoices.change(paid, { status: 'refunded', updated_at: stamp(now) });
  },

  /** The shop gets what the customer paid in points. */
  completed(world: World, { id, shop_id, payment_point: point }: PlacedOrder) {
    const shop = world.city.shops.get(shop_id);
    if (shop && point) moveBizMoney(world, shop, { category: 'order-point', point, note: `#${id}` });
  },

  /** The first review of an order earns points: some from the shop, some from the operator. */
  reviewed(world: World, order: PlacedOrder) {
    if (order.saved_point) return;
    const { id, shop_id, save_point, benefit_point } = order;
    world.tables.orders.change(order, { saved_point: true });
    movePoints(world, order, 'review', save_point + benefit_point);
    const shop = world.city.shops.get(shop_id);
    const point = -save_point * pointWorth;
    if (shop && point) moveBizMoney(world, shop, { category: 'review-point', point, note: `#${id}` });
  },
};

const lately: [days: number, category: string, most: number][] = [
  [-2, 'review-point', -12_000],
  [-5, 'advertising', -150_000],
  [-9, 'charge', 500_000],
  [-13, 'review-point', -8_000],
  [-20, 'advertising', -150_000],
  [-27, 'charge', 300_000],
];

/** How shops and customers came to what they have today. */
export function openAccounts(tables: Tables, city: City, now = new Date()): void {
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
  for (const movement of past.reverse()) tables.shopTransactions.add(movement);

  const shops = city.shops.all().slice(0, 4);
  for (const { id: user_id, point: total } of city.people.all()) {
    const part = Math.floor(total / 500) * 100;
    shops.forEach((shop, i) => {
      const point = i ? part : total - 3 * part;
      const created_at = stamp(daysFrom(now, 4 * i - 15));
      if (point) tables.pointMoves.add({ ...earned, user_id, shop_id: shop.id, point, created_at });
    });
  }
}

const earned = { order_id: null, category: 'review', status: 'completed' } as const;
