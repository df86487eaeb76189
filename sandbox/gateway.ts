import type { FastifyInstance, FastifyReply, FastifyRequest } from 'fastify';

import type { Card, Invoice } from './api/tables';
import { Refusal, contextOf, refuse, type RequestContext } from './api/context';
import { settle, wayBack } from './api/payments';
import { money } from './city/money';

/** What each test card does. */
const cards = [
  { number: '4111 1111 1111 1111', does: 'pays', type: 'VC' },
  { number: '5200 0000 0000 0007', does: 'asks for a code first', type: 'MC' },
  { number: '4000 0000 0000 0002', does: 'is declined', type: 'VC' },
];
const code = '123456';

const masked = (number: string) => {
  const digits = number.replace(/\D/g, '');
  return `${digits.slice(0, 6)}XXX${digits.slice(-4)}`;
};

/** The card company's own site: it knows nothing of the app but where to send people back to. */
export function gateway(app: FastifyInstance, world: Pick<RequestContext, 'city' | 'tables' | 'realtime'>): void {
  const find = (request: FastifyRequest): Invoice => {
    const { ref } = { ...(request.query as object), ...(request.body as object) } as { ref?: string };
    const invoice = world.tables.invoices.all().find((one) => one.payment_transaction_id === ref);
    if (!invoice) throw refuse(404, 'Not found.');
    return invoice;
  };

  const charge = (
    request: FastifyRequest,
    reply: FastifyReply,
    invoice: Invoice,
    card: Pick<Card, 'card_no' | 'card_type'>,
  ) => {
    const user = world.city.people.get(invoice.user_id);
    try {
      settle(
        { ...contextOf(request, reply, world), user, locale: invoice.locale, timezone: invoice.timezone },
        invoice,
        card,
      );
    } catch (error) {
      // The shop doesn't take the order any more, so nobody pays for it.
      if (!(error instanceof Refusal)) throw error;
      world.tables.invoices.change(invoice, { refusal: error.message });
      return reply.redirect(wayBack(invoice, 'refused'));
    }
    return reply.redirect(wayBack(invoice, 'approved'));
  };

  app.get('/sandbox/paygate/vpcpay.op', (request, reply) => {
    const invoice = find(request);
    if (invoice.status !== 'pending') return reply.redirect(wayBack(invoice, 'approved'));
    const kept = world.tables.cards.get(invoice.card_id);
    const choices = kept
      ? `<label><input type="radio" name="card" value="kept" checked><b>${kept.card_no}</b></label>`
      : cards
          .map(
            ({ number, does }, i) =>
              `<label><input type="radio" name="card" value="${i}" ${i ? '' : 'checked'}><b>${number}</b> ${does}</label>`,
          )
          .join('');
    return page(
      reply,
      invoice,
      'Your card',
      `${choices}<button>Pay ${money(invoice.grand_total, invoice.currency)}</button>`,
    );
  });

  app.post('/sandbox/paygate/pay', (request, reply) => {
    const invoice = find(request);
    const { card: chosen } = request.body as { card?: string };
    const kept = world.tables.cards.get(invoice.card_id);
    if (invoice.status !== 'pending') return reply.redirect(wayBack(invoice, 'approved'));
    if (kept) return charge(request, reply, invoice, kept);
    const card = cards[Number(chosen)];
    if (!card || card.does === 'is declined') return reply.redirect(wayBack(invoice, 'declined'));
    if (card.does !== 'pays') return reply.redirect(`/sandbox/paygate/code?id=1&ref=${invoice.payment_transaction_id}`);
    return charge(request, reply, invoice, { card_no: masked(card.number), card_type: card.type });
  });

  app.get('/sandbox/paygate/code', (request, reply) =>
    page(
      reply,
      find(request),
      'The code from your bank',
      `<input name="code" inputmode="numeric" autocomplete="one-time-code" aria-label="Code" placeholder="${code}" required autofocus>
       <button formaction="/sandbox/paygate/code">Confirm</button>`,
    ),
  );

  app.post('/sandbox/paygate/code', (request, reply) => {
    const invoice = find(request);
    if ((request.body as { code?: string }).code?.trim() !== code) return reply.redirect(wayBack(invoice, 'wrongCode'));
    const card = cards[1];
    return charge(request, reply, invoice, { card_no: masked(card.number), card_type: card.type });
  });

  app.post('/sandbox/paygate/cancel', (request, reply) => reply.redirect(wayBack(find(request), 'canceled')));
}

const page = (reply: FastifyReply, { payment_transaction_id }: Invoice, title: string, fields: string) =>
  reply.type('text/html').send(`<!doctype html>
<html lang="en">
<meta charset="utf-8">
<meta name="viewport" content="width=device-width, initial-scale=1">
<title>Test gateway</title>
<style>
  body { margin: 0; background: #eef2f8; color: #14213d; font: 16px/1.5 system-ui, sans-serif; }
  header { padding: 20px; background: #1d3f8f; color: #fff; font-weight: 700; }
  form { display: grid; gap: 12px; max-width: 420px; margin: 24px auto; padding: 0 20px; }
  h1 { margin: 0; font-size: 20px; }
  label { display: flex; gap: 12px; align-items: center; padding: 14px; border: 1px solid #cfd8e8; border-radius: 10px; background: #fff; }
  label input { width: 20px; height: 20px; margin: 0; }
  input:not([type]) { padding: 14px; border: 1px solid #cfd8e8; border-radius: 10px; font: inherit; font-size: 20px; letter-spacing: 4px; }
  button { min-height: 50px; border: 0; border-radius: 10px; background: #1d3f8f; color: #fff; font: inherit; font-weight: 700; cursor: pointer; }
  .quiet { background: none; color: #1d3f8f; }
</style>
<header>Test gateway</header>
<form method="post" action="/sandbox/paygate/pay">
  <h1>${title}</h1>
  <input type="hidden" name="ref" value="${payment_transaction_id}">
  ${fields}
  <button class="quiet" formaction="/sandbox/paygate/cancel" formnovalidate>Cancel</button>
</form>
</html>`);
