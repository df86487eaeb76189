import type { Tables, Invoice, PlacedOrder } from './tables';

const labels = { pending: '대기', paid: '결제완료', refunded: '환불완료', canceled: '취소' };

/** A card payment as the people of its order see it. */
const invoiceView = ({ id, status, grand_total, currency, payment_transaction_id, created_at }: Invoice) => ({
  id,
  status,
  status_name: labels[status],
  grand_total,
  currency,
  provider: 'one_pay',
  payment_transaction_id: payment_transaction_id.slice(0, 12),
  transaction_id: `OP${id}`,
  created_at,
});

export const invoicesOf = (tables: Tables, { id, user_id }: PlacedOrder) =>
  tables.invoices
    .of(user_id)
    .filter(({ order_id, status }) => order_id === id && status !== 'pending')
    .map(invoiceView);

/** The order's last invoice that wasn't cancelled. */
export const lastInvoice = (tables: Tables, order: PlacedOrder) =>
  invoicesOf(tables, order).findLast(({ status }) => status !== 'canceled') ?? null;
