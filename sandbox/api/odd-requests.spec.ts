import { afterAll, beforeAll, describe, expect, it, vi } from 'vitest';

import { openCity, sleeplessShop, wish, type TestCity } from '../testing';
import { accounts } from './accounts';
import { appEvents } from './app-events';
import { appOrders } from './app-orders';
import { checkout } from './checkout';
import { codeGroups } from './code-groups';
import { complaints } from './complaints';
import { couponEditing } from './coupon-editing';
import { coupons } from './coupons';
import { dashboard } from './dashboard';
import { deliverers } from './deliverers';
import { deliveryOrders } from './delivery-orders';
import { likes } from './likes';
import { manageTodos } from './manage-todos';
import { managerDashboard } from './manager-dashboard';
import { messages } from './messages';
import { notifications } from './notifications';
import { orderInvoices } from './order-invoices';
import { orders } from './orders';
import { ownShops } from './own-shops';
import { ownerJoins } from './owner-joins';
import { people } from './people';
import { placing } from './place-order';
import { policyTexts } from './policies';
import { questions } from './questions';
import { requestPoints } from './request-points';
import { shopCustomers } from './shop-customers';
import { shopInvoices } from './shop-invoices';
import { shopManage } from './shop-manage';
import { shopStatistics } from './shop-statistics';
import { shopTasks } from './shop-tasks';
import { shopTransactions } from './shop-transactions';

const families = [
  accounts,
  appEvents,
  appOrders,
  checkout,
  codeGroups,
  complaints,
  couponEditing,
  coupons,
  dashboard,
  deliverers,
  deliveryOrders,
  likes,
  manageTodos,
  managerDashboard,
  messages,
  notifications,
  orderInvoices,
  orders,
  ownShops,
  ownerJoins,
  people,
  placing,
  policyTexts,
  questions,
  requestPoints,
  shopCustomers,
  shopInvoices,
  shopManage,
  shopStatistics,
  shopTasks,
  shopTransactions,
];
// Without those that sign the user out: all later requests would be refused.
const routes = families.flatMap((family) => Object.keys(family)).filter((route) => !/expire|logout/.test(route));

let city: TestCity;
const ids: Record<string, number> = {};

beforeAll(async () => {
  vi.spyOn(console, 'warn').mockReturnValue();
  city = await openCity('customer', 'owner', 'agency', 'manager');
  sleeplessShop(city);
  const placed = await city.ask('POST', '/orders/place-order-v2', {
    as: 'customer',
    body: wish(city.city.products.of(1)[0].id),
  });
  ids['orders'] = placed.body.order.id as number;
  const body = { delivery_type: 'agency', agency_id: 1, room_id: 'j' };
  const handed = await city.ask('PUT', `/orders/${ids['orders']}/delivery`, { as: 'owner', body });
  ids['delivery-orders'] = handed.body.delivery_order_id as number;
  const question = { shop_id: 1, comment: 'x', room_id: 'q' };
  const asked = await city.ask('POST', '/questions/place-order', { as: 'customer', body: question });
  ids['questions'] = asked.body.id as number;
});
afterAll(() => city.close());

describe('no request breaks the backend', () => {
  const strange: unknown[] = [
    null,
    -1,
    1e999,
    'x'.repeat(3000),
    [],
    [null],
    { toString: 1 },
    { length: 9, constructor: null },
    '<b>',
  ];
  const fields =
    'email password password_confirmation name nickname terms_accepted calling_code telephone shop_id agency_id ' +
    'worker_id room_id comment type items cart order_ship ship order status_message reservation_date delivery_type ' +
    'grab_price payment_method use_point user_coupon_id is_pickup target_status source_text sources category token ' +
    'push_token chat_users chat_message files is_ready lat lng locale description before_worker_id';
  const bodies: object[] = [
    {},
    ...strange.map((_, i) =>
      Object.fromEntries(fields.split(' ').map((field, j) => [field, strange[(i + j) % strange.length]])),
    ),
    { shop_id: 1, items: [null, 'x', { product: null, options: 'x', qty: 'many' }], type: 'delivery', room_id: 'r' },
    { cart: { shop_id: 1, items: [{ product: { id: {} }, options: [null] }] }, type: 'packing', order_ship: 'x' },
    { order: { ship_price: 'free', cooking_minute: -3, pre_delay_sec: {} }, is_notification: true },
    { sources: [null, { column: {} }, { column: 'name', text: null }, { column: '__proto__', text: 'x' }] },
    { chat_users: [null, { id: 'x' }], chat_message: 7, room_id: 'q', type: {} },
  ];

  it.each(routes)('%s', async (route) => {
    const [method = '', path = ''] = route.split(' ');
    const family = path.split('/')[1] ?? '';
    const existing = String(ids[family] ?? 1);
    const values = [existing, existing, existing, '__proto__', '%00', '9'.repeat(400), "'--"];
    const failed: string[] = [];
    for (const [i, body] of bodies.entries()) {
      const asked = `${path.replace(/:\w+/g, values[i % values.length])}?page=-1&search_text=%25&group_ids=__proto__,,&filter_date=%2B275760-09-13`;
      const as = ['customer', 'owner', 'agency', 'manager', ''][i % 5];
      const { status, body: answer } = await city.ask(method, asked, { as, ...(method !== 'GET' && { body }) });
      if (status >= 500 || (status >= 400 && typeof answer.message !== 'string')) failed.push(`${status} ${asked}`);
    }
    expect(failed).toEqual([]);
  });

  it('and it still answers', async () => {
    for (const path of ['/me', '/myinfo', '/users/my/orders', '/user-notifications-table', '/benefit']) {
      expect([path, (await city.ask('GET', path, { as: 'customer' })).status]).toEqual([path, 200]);
    }
  });

  it.each([
    ['half a JSON', '{"email":', 'application/json'],
    ['a list', '[1]', 'application/json'],
    ['a text', '"x"', 'application/json'],
    ['an unknown kind', '<login/>', 'application/xml'],
    ['three megabytes', `"${'x'.repeat(3e6)}"`, 'application/json'],
  ])('refuses %s as a body', async (_, body, type) => {
    const answer = await city.ask('POST', '/login', { body, headers: { 'content-type': type } });
    expect(answer).toEqual({ status: 422, body: { message: 'The given data was invalid.' } });
  });

  it('and an unknown path is answered with 404', async () => {
    expect(await city.ask('GET', '/nothing/here')).toEqual({ status: 404, body: { message: 'Not found.' } });
  });
});
