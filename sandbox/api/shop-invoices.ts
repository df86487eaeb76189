import { daysFrom } from '../city/dates';
import { plain, said } from '../city/words';
import type { Tables, Settlement } from './tables';
import { refuse, routes, type RequestContext } from './context';
import { cardPayments, day, type CardPayment } from './figures';
import { paymentView } from './order-invoices';
import { paged } from './resource';
import { recordsOfShops, theirShop } from './rights';

/** The day that lies so many days after one like "2026-05-01". */
const after = (date: string, days: number) => day(daysFrom(new Date(`${date}T00:00:00+07:00`), days));

const mondayOf = (at: string) => {
  const date = at.slice(0, 10);
  return after(date, -((new Date(`${date}T00:00:00Z`).getUTCDay() + 6) % 7));
};

/** Each Monday the operator sums up what was paid by card in the week before, and remits it on Wednesday. */
export function openSettlements(tables: Tables, now = new Date()): void {
  const weeks = new Map<string, CardPayment[]>();
  for (const payment of cardPayments(tables).filter(({ invoice }) => invoice.status === 'paid')) {
    const { created_at, shop_id } = payment.order;
    const week = `${mondayOf(created_at)} ${String(shop_id).padStart(4, '0')}`;
    weeks.set(week, [...(weeks.get(week) ?? []), payment]);
  }
  const today = day(now);
  for (const [week, payments] of [...weeks].sort(([a], [b]) => (a < b ? -1 : 1))) {
    const monday = after(week.slice(0, 10), 7);
    if (monday > today) continue;
    const { shop_id, currency } = payments[0].order;
    const remittance_date = after(monday, 2);
    const amount = payments.reduce((sum, { invoice }) => sum + invoice.grand_total, 0);
    const isDone = remittance_date <= today;
    const { id } = tables.settlements.add({
      shop_id,
      status: isDone ? 'completed' : 'processing',
      remittance_date,
      remittance_amount: amount,
      currency,
      is_waive: shop_id % 11 === 0,
      remitted_amount: isDone ? amount : null,
      remitted_date: isDone ? remittance_date : null,
      created_at: `${monday} 09:00:00`,
    });
    for (const { invoice } of payments) tables.invoices.change(invoice, { shop_invoice_id: id });
  }
}

const paymentsIn = ({ tables }: RequestContext, { id }: Settlement) =>
  cardPayments(tables).filter(({ invoice }) => invoice.shop_invoice_id === id);

/** The settlements of the shops that somebody runs, latest first. */
function theirs(context: RequestContext) {
  if (!context.user) return [];
  return recordsOfShops(context, context.tables.settlements.all()).map(({ record, shop }) => {
    const [bank_name = '', ...number] = shop.bank_account.split(' ');
    return {
      ...record,
      shop: { id: shop.id, name: said(shop, 'name', context.locale) },
      category: 'order',
      bank_name,
      bank_account_name: plain(context.city.people.get(shop.user_id)?.name ?? '').toUpperCase(),
      bank_account_number: number.join(' '),
    };
  });
}

export const shopInvoices = routes({
  'GET /shop-invoices-mass': (context) => {
    const { data, ...page } = paged(theirs(context), context.query);
    return { ...page, data: data.map((one) => ({ ...one, order_invoices_count: paymentsIn(context, one).length })) };
  },
  'GET /shop-invoices': theirs,
  'GET /shop-invoices/:id': (context) => {
    const found = theirs(context).find(({ id }) => String(id) === context.params['id']);
    if (!found) throw refuse(404, 'Not found.');
    return {
      ...found,
      order_invoices: paymentsIn(context, found).map((payment) => paymentView(context, payment)),
      histories: [],
    };
  },
  'GET /shop-invoices/shops/:shop_id/order-invoices': (context) => {
    const { id } = theirShop(context, context.params['shop_id']);
    return cardPayments(context.tables)
      .filter(({ order }) => order.shop_id === id)
      .map((payment) => paymentView(context, payment));
  },
});
