import { afterAll, beforeAll, expect, it } from 'vitest';

import { openCity, type TestCity } from '../testing';
import { appEvents } from './app-events';
import { appOrders } from './app-orders';
import { couponEditing } from './coupon-editing';
import { dashboard } from './dashboard';
import { likes } from './likes';
import { manageTodos } from './manage-todos';
import { managerDashboard } from './manager-dashboard';
import { orderInvoices } from './order-invoices';
import { ownerJoins } from './owner-joins';
import { ownShops } from './own-shops';
import { requestPoints } from './request-points';
import { shopCustomers } from './shop-customers';
import { shopInvoices } from './shop-invoices';
import { shopManage } from './shop-manage';
import { shopStatistics } from './shop-statistics';
import { shopTasks } from './shop-tasks';
import { shopTransactions } from './shop-transactions';

const order = ['GET', 'POST', 'PUT', 'DELETE'];
const routes = Object.keys({
  ...appEvents,
  ...appOrders,
  ...couponEditing,
  ...dashboard,
  ...likes,
  ...manageTodos,
  ...managerDashboard,
  ...orderInvoices,
  ...ownerJoins,
  ...ownShops,
  ...requestPoints,
  ...shopCustomers,
  ...shopInvoices,
  ...shopManage,
  ...shopStatistics,
  ...shopTasks,
  ...shopTransactions,
})
  .map((route) => route.split(' ') as [string, string])
  .sort(([a], [b]) => order.indexOf(a) - order.indexOf(b));

/** Open to guests: lists that are empty for them, and `app-events`, which notes what they wanted to buy. */
const forGuests = /^GET .(order|shop)-invoices(-mass)?$|myshop-ids|POST .app-events/;
/** Everybody may begin something of their own, and those who run a shop look people up. */
const forAll = /^POST .(app-events|owner-joins|shops|shop-tasks)$|user-email/;
const forOperators = /manage-todos|shop-manage|owner-joins.*status|DELETE .owner-joins|approve|store-shop/;

const secret = 'Quán Bí Mật';
const bodies: Record<string, object> = {
  'app-events': { category: 'call_purchase', shop_id: 1 },
  'app-orders': { shop_id: 1, product_id: 5 },
  coupons: { type: 'shop', shop_id: 1, name: secret, currency: 'VND', price: 10_000, period_day: 7 },
  'manage-todos': { type: 'custom', title: secret, comment: 'x' },
  'owner-joins': {
    owner_name: 'Ba',
    owner_calling_code: '84',
    owner_telephone: '905112203',
    shop_name: secret,
    address: '1',
    lat: 16,
    lng: 108,
  },
  'request-points': {
    shop_id: 1,
    payment_method: 'bank-transfer',
    payment_currency: 'VND',
    payment_price: 500_000,
    note: 'Ba',
  },
  'shop-customers': { is_block: true, memo: secret },
  'shop-tasks': {
    shop_task_form: {
      task_shop_name: secret,
      task_shop_calling_code: '84',
      task_shop_telephone: '905112203',
      city: 'danang',
    },
  },
  shops: { name: secret, lat: 16, lng: 108, holiday: true },
};

let city: TestCity;
/** The ids of the owner's records, by the first word of their path. */
const ids: Record<string, unknown> = { shops: 1, users: 1 };

beforeAll(async () => {
  city = await openCity('customer2', 'worker', 'owner2', 'owner', 'manager');
  const { tables, city: town } = city;
  town.shops.change(town.shops.get(1)!, { name: secret, translations: [], point: 9e6 });
  for (const path of ['app-orders', 'coupons', 'owner-joins', 'request-points', 'shop-tasks']) {
    const { body } = await city.ask('POST', `/${path}`, { as: 'owner', body: bodies[path] });
    ids[path] = (body.shop_task ?? body).id;
  }
  ids['manage-todos'] = tables.todos.all().at(-1)?.id;
  ids['shop-invoices'] = tables.settlements.of(1)[0].id;
  ids['order-invoices'] = tables.invoices.all().find((one) => one.shop_invoice_id === ids['shop-invoices'])?.id;
  ids['shop-customers'] = (await city.ask('GET', '/shop-customers/shops/1/users/1', { as: 'owner' })).body.id;
});
afterAll(() => city.close());

it.each(['/coupons/create', '/display-app-products', '/request-points/create'])(
  '%s is for people with a shop',
  async (path) => {
    expect((await city.ask('GET', path, { as: 'customer2' })).status).toBe(403);
    expect((await city.ask('GET', path, { as: 'owner2' })).status).toBe(200);
  },
);

it.each(routes)('%s %s answers and obeys only those whom it concerns', async (method, pattern) => {
  const route = `${method} ${pattern}`;
  const family = /^.(request-points|[\w-]+)/.exec(pattern)?.[1] ?? '';
  const path = pattern
    .replace(/(shops|users)\/:\w+/g, (_, kind: string) => `${kind}/${String(ids[kind])}`)
    .replace(':email', 'owner@tovelo.test')
    .replace(':status', 'completed')
    .replace(':id', String(ids[family]));
  const ask = async (as: string) => {
    const body = method === 'GET' ? undefined : (bodies[family] ?? {});
    const answer = await city.ask(method, `${path}?filter_shop=1&filter_user_id=1`, { as, body });
    return { status: answer.status, isTold: JSON.stringify(answer.body).includes(secret) };
  };

  const guest = await ask('');
  expect(guest).toEqual({ status: forGuests.test(route) ? 200 : expect.toBeOneOf([401, 404]), isTold: false });
  for (const as of ['customer2', 'worker', 'owner2']) {
    const { status, isTold } = await ask(as);
    if (forAll.test(route)) continue;
    expect({ as, isTold }).toEqual({ as, isTold: false });
    if (method !== 'GET' || pattern.includes(':'))
      expect({ as, status }).toEqual({ as, status: expect.toBeOneOf([403, 404]) });
  }
  // What has been done already is refused for another reason.
  const isForOperators = forOperators.test(route);
  if (isForOperators) expect((await ask('owner')).status).toBe(403);
  expect([200, 422]).toContain((await ask(isForOperators ? 'manager' : 'owner')).status);
});
