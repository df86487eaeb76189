import type { Tables, Invoice, PlacedOrder } from './tables';

/**
 * What the shops' figures are made of. They all come from the orders in the tables, those of the past months
 * (`city/past-orders.ts`) and those placed since the city runs, so they agree with each other and with the orders that
 * people see. Days, weeks and hours are Da Nang's, as in `created_at`.
 *
 *   const today = soldIn(tables, [shop.id], { from: day(now), to: day(now) });
 *   perHour(today);                                     // how many in each hour
 *   perHour(today, ({ grand_total }) => grand_total);   // what they came to
 */
interface Span {
  /** Days like "2026-05-01", both of which count. */
  from?: string;
  to?: string;
}

/** "2026-05-01" in Da Nang. */
export const day = (at: Date): string => new Date(at.getTime() + 7 * 3_600_000).toISOString().slice(0, 10);

/** What these shops sold, oldest first; an order that was called off is none. */
export function soldIn(tables: Tables, shops: Iterable<number>, { from = '', to = '9999' }: Span = {}): PlacedOrder[] {
  const asked = new Set(shops);
  const end = `${to} 24`;
  return tables.orders
    .all()
    .filter(
      ({ shop_id, status, created_at }) => status !== 0 && asked.has(shop_id) && created_at >= from && created_at < end,
    );
}

export type Moment = Pick<PlacedOrder, 'created_at'>;

const spread =
  (length: number, placeOf: (at: string) => number) =>
  <T extends Moment>(records: T[], amount: (record: T) => number = () => 1): number[] => {
    const sums = Array<number>(length).fill(0);
    for (const record of records) sums[placeOf(record.created_at)] += amount(record);
    return sums;
  };

/** 24 sums, from midnight on. */
export const perHour = spread(24, (at) => Number(at.slice(11, 13)));
/** Seven sums, Monday first. */
export const perWeekday = spread(7, (at) => (new Date(`${at.slice(0, 10)}T00:00:00Z`).getUTCDay() + 6) % 7);
/** 31 sums, for orders of one month. */
export const perDate = spread(31, (at) => Number(at.slice(8, 10)) - 1);

export interface CardPayment {
  invoice: Invoice;
  order: PlacedOrder;
}

/** Orders that were paid by card, latest last, also those whose money went back. */
export const cardPayments = ({ invoices, orders }: Tables): CardPayment[] =>
  invoices.all().flatMap((invoice) => {
    const order = orders.get(invoice.order_id);
    return order && (invoice.status === 'paid' || invoice.status === 'refunded') ? [{ invoice, order }] : [];
  });

/** Everybody who ordered in a shop, by their id, with what they ordered there, called off or not, oldest first. */
export function customersOf({ orders }: Tables, shopId: number): Map<number, PlacedOrder[]> {
  const customers = new Map<number, PlacedOrder[]>();
  for (const order of orders.all()) {
    if (order.shop_id !== shopId) continue;
    const known = customers.get(order.user_id);
    if (known) known.push(order);
    else customers.set(order.user_id, [order]);
  }
  return customers;
}

export function countViews({ views }: Tables, shopId: number, at: string, count = 1): void {
  const hour = at.slice(0, 13);
  const hours = views.get(shopId) ?? new Map<string, number>();
  views.set(shopId, hours.set(hour, (hours.get(hour) ?? 0) + count));
}

/** How often its page was opened, hour by hour. */
export const viewsOf = ({ views }: Tables, shopId: number): (Moment & { count: number })[] =>
  [...(views.get(shopId) ?? [])].map(([created_at, count]) => ({ created_at, count }));
