import { createHmac, randomBytes } from 'node:crypto';

import { stamp } from '../city/dates';
import { record, word } from '../city/save';
import type { Invoice } from './tables';
import { invalid, refuse, routes, signedIn, type RequestContext } from './context';
import { accepted, agreement, orderOfRoom, placeOrder } from './place-order';

/** How the gateway ends a visit. */
export const outcomes = {
  approved: { code: '0', message: 'Transaction successful' },
  declined: { code: '1', message: 'Declined by the bank' },
  refused: { code: '2', message: 'Refused by the merchant' },
  wrongCode: { code: 'F', message: '3D Secure authentication failed' },
  canceled: { code: '99', message: 'Canceled by the user' },
} as const;

export type Outcome = keyof typeof outcomes;

const secret = randomBytes(24);
const signature = (values: Record<string, string>) =>
  createHmac('sha256', secret)
    .update(new URLSearchParams(Object.entries(values).sort(([a], [b]) => (a < b ? -1 : 1))).toString())
    .digest('hex');

/** The address to which the gateway returns. Its result is signed, as the browser could change it. */
export function wayBack({ back, payment_transaction_id }: Invoice, outcome: Outcome): string {
  const { code, message } = outcomes[outcome];
  const values = { vpc_MerchTxnRef: payment_transaction_id, vpc_Message: message, vpc_TxnResponseCode: code };
  return `${back}?${new URLSearchParams({ ...values, vpc_SecureHash: signature(values) }).toString()}`;
}

/** The invoice that the gateway's answer is about. An answer without the right signature is refused. */
function told(context: RequestContext): { invoice: Invoice; code: string } {
  const { vpc_SecureHash, ...rest } = record(context.body['query_params']);
  const values = Object.fromEntries(Object.entries(rest).map(([name, value]) => [name, word(value)]));
  const invoice = context.tables.invoices
    .of(signedIn(context).id)
    .find((one) => one.payment_transaction_id === values['vpc_MerchTxnRef']);
  if (!invoice || vpc_SecureHash !== signature(values)) throw refuse(422, invalid);
  return { invoice, code: values['vpc_TxnResponseCode'] ?? '' };
}

/** The gateway's page for a new invoice. */
function open(
  context: RequestContext,
  path: string,
  fields: Pick<Invoice, 'wish' | 'grand_total' | 'currency' | 'card_id' | 'keeps_card'>,
) {
  const { request, tables, now, locale, timezone } = context;
  const own = `${request.protocol}://${request.host}`;
  const domain = word(record(context.body['order_transaction'])['domain'] ?? context.body['domain']);
  const isApp = domain === 'app';
  if (!isApp && !/^https?:\/\/[^/]+$/.test(domain)) throw refuse(422, invalid);
  const at = stamp(now);
  const invoice = tables.invoices.add({
    ...fields,
    user_id: signedIn(context).id,
    payment_transaction_id: randomBytes(12).toString('hex'),
    order_id: null,
    status: 'pending',
    locale,
    timezone,
    // The native app returns to the same address after every visit.
    back: isApp ? `${own}/payments/one-pay/result` : `${domain}/payments/one-pay/${path}`,
    created_at: at,
    updated_at: at,
  });
  return {
    domain: `${own}/sandbox/paygate/vpcpay.op?ref=${invoice.payment_transaction_id}`,
    order_invoice_id: invoice.id,
  };
}

/** After the payment: places the order and keeps the card, even if the customer never returns. */
export function settle(context: RequestContext, invoice: Invoice, card: { card_no: string; card_type: string }): void {
  // The gateway may send its page again.
  if (invoice.status !== 'pending') return;
  const { tables, now } = context;
  const change = (fields: Partial<Invoice>) => tables.invoices.change(invoice, { ...fields, updated_at: stamp(now) });
  const known = invoice.wish && orderOfRoom(context, invoice.wish['room_id']);
  // Another visit has paid for this order: nobody pays twice.
  if (known) return void change({ status: 'canceled', order_id: known.id });
  const order_id = invoice.wish ? placeOrder(context, invoice.wish).order.id : null;
  // What registering a card costs is given back.
  change({ status: invoice.wish ? 'paid' : 'refunded', order_id });
  if (invoice.keeps_card) tables.cards.add({ ...card, user_id: invoice.user_id, token_exp: '1230' });
}

const paidFor = (context: RequestContext, { order_id }: Invoice) => {
  const order = context.tables.orders.get(order_id);
  return order && accepted(context, order);
};

export const payments = routes({
  'POST /payments/one_pay/data': (context) => {
    const wish = record(context.body['order_invoice']);
    const choice = record(context.body['order_transaction']);
    if (wish['payment_method'] !== 'online-card') throw refuse(422, invalid);
    if (orderOfRoom(context, wish['room_id'])) throw refuse(422, '이미 접수된 주문입니다');
    const { sums, shop } = agreement(context, wish);
    const card = context.tables.cards.get(word(choice['user_payment_id']));
    return open(context, 'result', {
      wish,
      grand_total: sums.grand_total,
      currency: shop.currency,
      card_id: card?.user_id === context.user?.id ? (card?.id ?? null) : null,
      keeps_card: choice['is_save_payment'] === true && !card,
    });
  },

  'POST /payments/one_pay/auth-data': (context) =>
    open(context, 'auth-result', { wish: null, grand_total: 1000, currency: 'VND', card_id: null, keeps_card: true }),

  'POST /payments/one-pay': (context) => {
    const { invoice, code } = told(context);
    const paid = paidFor(context, invoice);
    if (paid) return paid;
    const isCanceled = code === outcomes.canceled.code;
    const declined = '카드 결제가 거절되었습니다. 다른 카드로 시도해주세요';
    throw refuse(422, isCanceled ? '결제가 취소되었습니다' : (invoice.refusal ?? declined));
  },

  'POST /payments/one-pay/auth-result': (context) => {
    const { invoice } = told(context);
    const success = invoice.status === 'refunded';
    const data = success ? { vpc_TxnResponseCode: '0', vpc_Message: 'Refunded' } : undefined;
    return { auth_refund_result: { success, ...(data && { data }) } };
  },

  'POST /payments/order-invoices/:id/check': (context) => {
    const invoice = context.tables.invoices.get(context.params['id']);
    if (invoice?.user_id !== signedIn(context).id) throw refuse(404, 'Not found.');
    return paidFor(context, invoice) ?? {};
  },
});
