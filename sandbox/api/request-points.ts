import type { City } from '../city/city';
import { daysFrom, stamp } from '../city/dates';
import { isManager } from '../city/product-view';
import type { Shop } from '../city/records';
import { word } from '../city/save';
import { said } from '../city/words';
import type { Tables, ChargeRequest } from './tables';
import { invalid, refuse, routes, signedIn, type RequestContext } from './context';
import { moveBizMoney } from './ledger';
import { paged } from './resource';
import { recordsOfShops, shopsRun, theirShop } from './rights';
import { staff } from './shop-manage';

interface Money {
  /** The amounts that can be requested. */
  prices: number[];
  /** Dong for one. */
  rate: number;
  account: string;
}

const moneys: Record<string, Money> = {
  VND: {
    prices: [300_000, 500_000, 1_000_000, 2_000_000, 5_000_000],
    rate: 1,
    account: '<b>Vietcombank</b> 0041 000 512 203<br>TOVELO',
  },
  KRW: { prices: [30_000, 50_000, 100_000, 300_000], rate: 18, account: '<b>국민은행</b> 512203-04-100200<br>TOVELO' },
  PHP: { prices: [500, 1000, 3000, 5000], rate: 430, account: '<b>BDO</b> 0051 2203 4410<br>TOVELO' },
};
const billPayment = '<b>Bills payment</b> 512 203<br>TOVELO';
const methods = ['bank-transfer', 'online-card'];
const tax = { is_tax: true, tax_percent: 10, ewt_percent: 0 };

const quote = (body: Record<string, unknown>, shop: Shop) => {
  const money = Object.hasOwn(moneys, word(body['payment_currency']))
    ? moneys[word(body['payment_currency'])]
    : undefined;
  const payment_price = Number(body['payment_price']);
  if (!money?.prices.includes(payment_price) || !methods.includes(word(body['payment_method'])))
    throw refuse(422, invalid);
  return {
    grand_total: Math.round(payment_price * (1 + tax.tax_percent / 100)),
    credit_point: Math.round((payment_price * money.rate) / (moneys[shop.currency]?.rate ?? 1)),
  };
};

const purse = (shop: Shop, { locale }: RequestContext) => ({
  id: shop.id,
  name: said(shop, 'name', locale),
  point: shop.point,
  currency: shop.currency,
});

const view = (context: RequestContext, request: ChargeRequest) => ({
  ...request,
  shop: purse(context.city.shops.get(request.shop_id)!, context),
  user: { name: context.city.people.get(request.user_id)?.name },
});

function theirs(context: RequestContext): ChargeRequest {
  signedIn(context);
  const request = context.tables.chargeRequests.get(context.params['id']);
  if (!request) throw refuse(404, 'Not found.');
  theirShop(context, request.shop_id);
  return request;
}

/** The shops to choose from. Managers only get the chosen one: they find shops by a search. */
function choices(context: RequestContext, chosen?: Shop) {
  const own = shopsRun(context).filter((shop) => !isManager(context.user) || shop === chosen);
  return {
    myshops: own.map((shop) => purse(shop, context)),
    currency_options: Object.keys(moneys).map((value) => ({ value, label: value })),
    price_options: Object.fromEntries(Object.entries(moneys).map(([currency, { prices }]) => [currency, prices])),
    bank_accounts: {
      ...Object.fromEntries(Object.entries(moneys).map(([currency, { account }]) => [currency, account])),
      BILLPAYMENT: billPayment,
    },
  };
}

type Status = ChargeRequest['status'];

/** Moves a request to its next status, with the money that belongs to it. */
const step = (from: Status[], to: Status, isOperators: boolean) => (context: RequestContext) => {
  const request = theirs(context);
  if (isOperators && !isManager(signedIn(context))) throw refuse(403, 'This action is unauthorized.');
  if (!from.includes(request.status)) throw refuse(422, '이미 처리된 요청입니다');
  const had = ['temporary-completed', 'completed'].includes(request.status);
  const has = ['temporary-completed', 'completed'].includes(to);
  const shop = context.city.shops.get(request.shop_id)!;
  const point = (Number(has) - Number(had)) * request.credit_point;
  const moved = point ? moveBizMoney(context, shop, { category: 'charge', point, note: `#${request.id}` }) : undefined;
  const shop_transaction_id = moved?.id ?? request.shop_transaction_id;
  return view(context, context.tables.chargeRequests.change(request, { status: to, shop_transaction_id }));
};

/** Adds the requests behind the shops' past top-ups, and two more that wait for the operator. */
export function openRequests(tables: Tables, city: City, now = new Date()): void {
  const add = (shop_id: number, status: Status, point: number, id: number | null, created_at: string) => {
    const owner = city.people.get(city.shops.get(shop_id)?.user_id);
    if (!owner) return;
    tables.chargeRequests.add({
      ...tax,
      shop_id,
      user_id: owner.id,
      status,
      payment_method: 'bank-transfer',
      payment_currency: 'VND',
      payment_price: point,
      grand_total: Math.round(point * (1 + tax.tax_percent / 100)),
      credit_point: point,
      shop_transaction_id: id,
      note: owner.name,
      bank_account: moneys['VND'].account,
      created_at,
    });
  };
  for (const { id, shop_id, category, point, created_at } of tables.shopTransactions.all()) {
    if (category === 'charge') add(shop_id, 'completed', point, id, created_at);
  }
  add(9, 'pending', 1_000_000, null, stamp(daysFrom(now, -0.3)));
  add(15, 'pending', 500_000, null, stamp(daysFrom(now, -0.1)));
}

/** Shops buy biz money; the operator confirms that they have paid. */
export const requestPoints = routes({
  'GET /request-points-mass': (context) => {
    const wanted = context.query['filter_shop'];
    const requests = context.tables.chargeRequests.all().filter(({ shop_id }) => !wanted || String(shop_id) === wanted);
    const { data, ...page } = paged(
      recordsOfShops(context, requests, ({ note }) => note),
      context.query,
    );
    return { ...page, data: data.map(({ record }) => view(context, record)) };
  },

  'GET /request-points/create': (context) => {
    const user = staff(context);
    const asked = context.query['selected_shop_id'];
    const shop = asked ? theirShop(context, asked) : context.city.shops.of(user.id)[0];
    return {
      request_point: {
        ...tax,
        shop_id: shop?.id ?? '',
        ...(shop && { shop: purse(shop, context) }),
        payment_method: 'bank-transfer',
        payment_currency: shop && Object.hasOwn(moneys, shop.currency) ? shop.currency : 'VND',
      },
      ...choices(context, shop),
    };
  },

  'GET /request-points/:id/edit': (context) => {
    const request = theirs(context);
    return { request_point: view(context, request), ...choices(context, context.city.shops.get(request.shop_id)) };
  },

  'POST /request-points/shops/:shop_id/change-price': (context) =>
    quote(context.body, theirShop(context, context.params['shop_id'])),

  'POST /request-points': (context) => {
    const { body } = context;
    const shop = theirShop(context, body['shop_id']);
    const sums = quote(body, shop);
    const payment_currency = word(body['payment_currency']);
    const note = word(body['note']).trim().slice(0, 50);
    if (!note) throw refuse(422, invalid);
    const isBill = payment_currency === 'PHP' && body['bank_account'] === billPayment;
    const request = context.tables.chargeRequests.add({
      ...tax,
      ...sums,
      shop_id: shop.id,
      user_id: signedIn(context).id,
      status: 'pending',
      payment_method: word(body['payment_method']),
      payment_currency,
      payment_price: Number(body['payment_price']),
      shop_transaction_id: null,
      note,
      // People pay into it: only the operator's own accounts are ever shown.
      bank_account: isBill ? billPayment : moneys[payment_currency].account,
      created_at: stamp(context.now),
    });
    return view(context, request);
  },

  'PUT /request-points-request-cancel/:id': step(['pending'], 'canceled', false),
  'PUT /request-points-approve/:id': step(['pending', 'temporary-completed'], 'completed', true),
  'PUT /request-points-temporary-approve/:id': step(['pending'], 'temporary-completed', true),
  'PUT /request-points-approve-cancel/:id': step(['temporary-completed', 'completed'], 'canceled', true),
});
