import { said } from '../city/words';
import { refuse, routes, type RequestContext } from './context';
import { cardPayments, type CardPayment } from './figures';
import { paged } from './resource';
import { recordsOfShops } from './rights';

/** A card payment as the shop's people see it. It is settled once the shop has got the money. */
export function paymentView({ tables, city, locale }: RequestContext, { invoice, order }: CardPayment) {
  const { id, status, grand_total, currency, payment_transaction_id, created_at, updated_at } = invoice;
  const settlement = tables.settlements.get(invoice.shop_invoice_id);
  const shop = city.shops.get(order.shop_id);
  return {
    id,
    status: status === 'paid' && settlement?.status === 'completed' ? 'completed' : status,
    shop: shop ? { id: shop.id, name: said(shop, 'name', locale) } : null,
    user: { id: order.user_id, name: city.people.get(order.user_id)?.name },
    grand_total,
    currency,
    order_id: order.id,
    shop_invoice_id: settlement?.id ?? null,
    provider: 'one_pay',
    transaction_id: `OP${id}`,
    payment_transaction_id: payment_transaction_id.slice(0, 12),
    created_at,
    updated_at,
  };
}

/** The card payments of the shops that somebody runs, latest first. The page opens for everybody, and shows guests none. */
function theirs(context: RequestContext) {
  if (!context.user) return [];
  const { filter_status: wanted } = context.query;
  const payments = cardPayments(context.tables).map((payment) => ({
    ...payment,
    id: payment.invoice.id,
    shop_id: payment.order.shop_id,
  }));
  return recordsOfShops(context, payments, ({ order }) => `${order.id} ${context.city.people.get(order.user_id)?.name}`)
    .map(({ record }) => paymentView(context, record))
    .filter(({ status }) => !wanted || wanted.split(',').includes(status));
}

export const orderInvoices = routes({
  'GET /order-invoices-mass': (context) => paged(theirs(context), context.query),
  'GET /order-invoices': theirs,
  'GET /order-invoices/:id': (context) => {
    const found = theirs(context).find(({ id }) => String(id) === context.params['id']);
    if (!found) throw refuse(404, 'Not found.');
    return found;
  },
});
