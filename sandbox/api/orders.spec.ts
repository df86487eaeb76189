import { afterAll, afterEach, beforeAll, beforeEach, describe, expect, it, vi } from 'vitest';

import type { Product } from '../city/records';
import { locales, said } from '../city/words';
import { openCity, sleeplessShop, wish, type Answer, type TestCity } from '../testing';

let city: TestCity;
let dish: Product;

const place = (changes: object = {}, as = 'customer') =>
  city.ask('POST', '/orders/place-order-v2', { as, body: { ...wish(dish.id), ...changes } });

const placed = async (changes?: object): Promise<Answer['body']> => {
  const { status, body } = await place(changes);
  expect(body.message).toBeUndefined();
  expect(status).toBe(200);
  return body.order;
};

/** What the app writes once an order is placed. */
function writeCopies(order: Answer['body']): void {
  const { id, user_id, shop_id } = order;
  city.realtime.tree.update('', {
    [`transaction/orders/${id}`]: order,
    [`transaction/order_users/process/${user_id}/${id}`]: order,
    [`transaction/order_shops/${shop_id}/${id}`]: order,
  });
}

beforeAll(async () => {
  city = await openCity('customer', 'customer2', 'owner', 'owner2', 'worker', 'agency', 'manager');
  const payment_methods = 'meet-cash,bank-transfer';
  sleeplessShop(city, { limit_price: 80_000, limit_free_price: 0, discount_limit: 0, payment_methods });
  dish = city.city.products.change(city.city.products.of(1)[0], { price: 50_000, discount: 10, is_stock: true });
});
const refill = () => void city.city.products.change(dish, { stock: 100 });
beforeEach(refill);
afterAll(() => city.close());

describe('placing an order', () => {
  it('calculates every amount anew, whatever was sent', async () => {
    const order = await placed({ ship_price: 0, sub_total: 1, user_id: 2, status: 6, worker_id: 5 });
    expect(order).toMatchObject({
      sub_total: 150_000,
      discount_amount: 15_000,
      grand_total: 135_000 + order.ship_price,
      user_id: 1,
      status: 1,
      worker_id: null,
    });
    expect(order.ship_price).toBeGreaterThan(0);
  });

  it('charges only what the customer has seen, and once for a room', async () => {
    const { status, body } = await place({ grand_total: 1 });
    expect({ status, message: body.message }).toEqual({
      status: 422,
      message: '금액이 변경되었습니다. 다시 확인해주세요',
    });
    const order = await placed({ room_id: 'twice' });
    expect((await placed({ room_id: 'twice', grand_total: order.grand_total })).id).toBe(order.id);
  });

  it('answers with what the live copies need, and nothing private', async () => {
    const order = await placed({ comment: '<img src=x>' });
    expect(order).toMatchObject({
      room_id: expect.any(String),
      ship: { buyer: { id: 1, name: 'Mina Park' }, buyer_id: 1 },
      shop: { name: 'Bún Chả Cô Ba', user_id: 3, owner: { id: 3 } },
      items: [{ product: { name: 'Bún chả Hà Nội' }, qty: 3 }],
      status_options: expect.arrayContaining([{ value: 1, label: '주문접수', icon: expect.any(String) }]),
    });
    expect(JSON.stringify(order)).not.toMatch(/password|email|tovelo\.test/);
    writeCopies(order);
  });

  it.each<[string, () => object]>([
    ['no lines', () => ({ items: [] })],
    ['more than there is', () => ({ items: [60, 60].map((qty) => ({ product: { id: dish.id }, qty, options: [] })) })],
    ['a dish of another shop', () => ({ items: [{ product: { id: city.city.products.of(2)[0].id }, qty: 5 }] })],
    ['an option that is gone', () => ({ items: [{ product: { id: dish.id }, qty: 5, options: [{ id: 'x' }] }] })],
    ['too little', () => ({ items: [{ product: { id: dish.id }, qty: 1, options: [] }] })],
    ['too far away', () => ({ ship: { ...wish(1).ship, lat: 21.03, lng: 105.85 } })],
    ['no address', () => ({ ship: {} })],
    ['an unknown way to pay', () => ({ payment_method: 'gold' })],
    ['a card that nobody charged', () => ({ payment_method: 'online-card' })],
    ['points that they lack', () => ({ use_point: 100_000 })],
    ["somebody else's voucher", () => ({ user_coupon_id: 999 })],
    ['a room that is a path', () => ({ room_id: '../orders' })],
    ['no type', () => ({ type: 'teleport' })],
    ['a date that is none', () => ({ reservation_date: '2026-13-45 99:99' })],
    ['a day on which nothing can be booked', () => ({ type: 'reservation', reservation_date: '2030-01-01 10:00' })],
  ])('refuses %s', async (_, changes) => {
    const before = city.tables.orders.size;
    const { status, body } = await place(changes());
    expect({ status, message: typeof body.message }).toEqual({ status: 422, message: 'string' });
    expect(city.tables.orders.size).toBe(before);
  });

  it.each([{ is_display: false }, { is_approve: false }])('is refused by a shop with %o', async (stopped) => {
    const shop = city.city.shops.get(1)!;
    city.city.shops.change(shop, stopped);
    const page = await city.ask('GET', '/shop-page/1/index');
    const { status, body } = await place();
    city.city.shops.change(shop, { is_display: true, is_approve: true });
    expect([status, body.message, page.body.is_order ?? page.body.shop?.is_order]).toEqual([
      422,
      '지금은 주문을 받지 않아요',
      false,
    ]);
  });

  it.each([
    ['Asia/Seoul', 9],
    ['America/Bogota', -5],
    ['Asia/Ho_Chi_Minh', 7],
  ])('takes a date by the clock of %s, and keeps it by the shop’s', async (timezone, ahead) => {
    const hour = 3_600_000;
    const day = Math.floor(Date.now() / (24 * hour)) + 2;
    const shown = (at: number) => new Date((day * 24 + at + ahead) * hour).toISOString().slice(0, 16).replace('T', ' ');
    const kept = (at: number) => `${new Date((day * 24 + at + 7) * hour).toISOString().slice(0, 19)}+07:00`;
    const ask = (method: string, path: string, as: string, body: object) =>
      city.ask(method, path, { as, body, headers: { timezone } });
    const wanted = { ...wish(dish.id), type: 'reservation', reservation_date: shown(1) };
    const { order } = (await ask('POST', '/orders/place-order-v2', 'customer', wanted)).body;
    expect(order).toMatchObject({ reservation_date: kept(1), shop: { timezone: 'Asia/Ho_Chi_Minh' } });
    const later = { reservation_date: shown(2) };
    const { body } = await ask('PUT', `/orders/${order.id}/reservation-date`, 'owner', later);
    expect(body).toEqual({ reservation_date: kept(2) });
  });

  it('takes points, voucher and stock; cancelling gives them back', async () => {
    const mina = city.city.people.get(1)!;
    const [voucher] = city.city.issuedVouchers.of(1);
    const points = mina.point;
    const items = [{ product: { id: dish.id }, qty: 5, options: [] }];
    const order = await placed({ items, use_point: 500, user_coupon_id: voucher.id });
    expect(order).toMatchObject({ payment_point: 5000, user_coupon: { price: 50_000 } });
    expect(order.grand_total).toBe(225_000 + order.ship_price - 55_000);
    expect([mina.point, dish.stock, !!voucher.used_at]).toEqual([points - 500, 95, true]);
    expect((await place({ items, user_coupon_id: voucher.id })).status).toBe(422);

    await city.ask('PUT', `/orders/${order.id}/change-status/0`, { as: 'customer', body: {} });
    expect([mina.point, dish.stock, voucher.used_at]).toEqual([points, 100, null]);
  });

  it('and a cart says beside each line what has changed since', async () => {
    city.city.products.change(dish, { stock: 2 });
    const body = {
      shop_id: 1,
      items: [
        { product: { id: dish.id }, qty: 2, options: [] },
        { product: { id: dish.id }, qty: 1, options: [] },
        { product: { id: 99_999, name: 'Phở' }, qty: 1, options: [] },
      ],
    };
    const { cart } = (await city.ask('POST', '/orders/check-cart', { body })).body;
    expect(cart.items.map((line: { status: string }) => line.status)).toEqual(['', 'stock', 'removed']);
    expect(cart.items[1].status_text).toBe('Only 2 left');
    expect(cart.items[2].product.name).toBe('Phở');
  });
});

describe('an order concerns its people', () => {
  let id: number;
  beforeAll(async () => {
    refill();
    id = (await placed()).id;
  });

  it.each([
    ['', 401],
    ['customer2', 403],
    ['owner2', 403],
    ['worker', 403],
    ['agency', 403],
    ['customer', 200],
    ['owner', 200],
    ['manager', 200],
  ])('%s reads it: %i', async (as, status) => {
    const paths = ['', '/simple', '/location', '/items', '/locale-items', '/last-order-invoice', '/locale-message/th'];
    const answers = await Promise.all(paths.map((path) => city.ask('GET', `/orders/${id}${path}`, { as })));
    expect(answers.map((answer) => answer.status)).toEqual(paths.map(() => status));
  });

  it('names the card payment and, for a mart, the shelf of each article', async () => {
    const { orders } = city.tables;
    const read = async (order?: { id: number }) =>
      (await city.ask('GET', `/orders/${order?.id}`, { as: 'manager' })).body;
    const paid = await read(
      orders.all().find(({ payment_method, status }) => payment_method === 'online-card' && status === 6),
    );
    expect(paid.without_pending_invoices).toMatchObject([{ status_name: '결제완료', grand_total: paid.grand_total }]);
    const isNumbered = ({ product_id }: { product_id: number }) => !!city.city.products.get(product_id)?.sku;
    const shopping = await read(orders.all().find(({ items }) => items.every(isNumbered)));
    const shelf = { product: { ecount_position: expect.stringMatching(/^[A-Z]-\d+$/) as string } };
    expect(shopping.ecount_items).toMatchObject(shopping.items.map(() => shelf));
  });

  it.each([
    ['change-price', { order: { ship_price: 0 } }],
    ['change-shop-delivery-type', { order: { shop_delivery_type: 'grab', ship_price: 0 } }],
    ['reservation-date', { reservation_date: '2030-01-01 10:00' }],
    ['delivery', { worker_id: 5, delivery_type: 'shop', room_id: 'r' }],
    ['change-status/3', {}],
    ['reply-time', {}],
  ])('only the shop may %s', async (path, body) => {
    for (const [as, status] of Object.entries({ customer: 403, customer2: 403, owner2: 403, owner: 200 })) {
      expect([as, (await city.ask('PUT', `/orders/${id}/${path}`, { as, body })).status]).toEqual([as, status]);
    }
  });

  it('one that doesn’t exist is an empty answer at `/simple`, and 404 elsewhere', async () => {
    expect(await city.ask('GET', '/orders/1/simple', { as: 'customer' })).toEqual({ status: 200, body: {} });
    expect((await city.ask('GET', '/orders/1', { as: 'customer' })).status).toBe(404);
  });

  it('and lists show everybody their own, newest first and in pages', async () => {
    await Promise.all(Array.from({ length: 25 }, () => placed()));
    const ids = (answer: Answer) => answer.body.data.map((order: { id: number }) => order.id);
    const [first, second] = [1, 2].map((page) => city.ask('GET', `/users/my/orders?page=${page}`, { as: 'customer' }));
    const all = [...ids(await first), ...ids(await second)];
    expect(all).toEqual([...new Set(all)].sort((a, b) => b - a));
    expect((await first).body.total).toBe(city.tables.orders.of(1).length);
    expect((await city.ask('GET', '/users/my/orders', { as: 'worker' })).body).toMatchObject({ data: [], total: 0 });
    for (const as of ['owner', 'owner2', 'customer']) {
      const own = city.city.shops.of(city.city.people.of(`${as}@tovelo.test`)[0].id).map(({ id }) => id);
      const orders = city.tables.orders.all().filter(({ shop_id }) => own.includes(shop_id));
      expect((await city.ask('GET', '/orders', { as })).body.total).toBe(orders.length);
    }
  });
});

describe('an order on its way', () => {
  const step = async (id: number, status: number, as: string) =>
    (await city.ask('PUT', `/orders/${id}/change-status/${status}`, { as, body: { status_message: '' } })).status;

  it.each<[string, [as: string, to: number, answer: number][]]>([
    [
      'is taken to its end by the shop',
      [...[2, 3, 4, 5, 6].map((to): [string, number, number] => ['owner', to, 200]), ['owner', 0, 422]],
    ],
    [
      'never goes back',
      [
        ['owner', 4, 200],
        ['owner', 3, 422],
        ['owner', 4, 200],
      ],
    ],
    [
      'can be cancelled by its customer until the shop has taken it, and stays so',
      [
        ['customer', 0, 200],
        ['owner', 2, 422],
      ],
    ],
    [
      'can only be cancelled by the shop once that has taken it',
      [
        ['owner', 2, 200],
        ['customer', 0, 422],
        ['owner', 0, 200],
      ],
    ],
    [
      'takes no unknown step',
      [
        ['owner', 7, 422],
        ['owner', NaN, 422],
        ['owner', 1, 422],
      ],
    ],
  ])('%s', async (_, steps) => {
    const { id } = await placed();
    for (const [as, to, answer] of steps) expect([as, to, await step(id, to, as)]).toEqual([as, to, answer]);
  });

  it('takes a step once when two people take it at the same time', async () => {
    const order = await placed();
    writeCopies(order);
    const both = await Promise.all([step(order.id, 2, 'owner'), step(order.id, 2, 'manager')]);
    expect(both.toSorted()).toEqual([200, 422]);
    const slower = both[0] === 422 ? 'owner' : 'manager';
    const shown = () => city.realtime.tree.get(`transaction/order_shops/1/${order.id}/status`);
    expect(shown()).toBe(1);

    // The phone that was faster should have written the step by now, and hasn't: the backend does it.
    vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + 6000 });
    expect(await step(order.id, 2, slower).finally(() => vi.useRealTimers())).toBe(422);
    expect(shown()).toBe(2);
  });

  it('has in its live copies what the app leaves to the backend', async () => {
    const order = await placed();
    writeCopies(order);
    const { tree } = city.realtime;
    const copies = () =>
      [`orders`, 'order_users/process/1', 'order_shops/1'].map((at) =>
        tree.get<Answer['body']>(`transaction/${at}/${order.id}`),
      );

    const body = { order: { ship_price: 30_000 }, is_notification: true };
    const { grand_total } = (await city.ask('PUT', `/orders/${order.id}/change-price`, { as: 'owner', body })).body
      .order;
    expect(grand_total).toBe(165_000);
    expect(copies().map((copy) => copy.grand_total)).toEqual([165_000, 165_000, 165_000]);
    const [notice] = Object.values(tree.get<Record<string, Answer['body']>>(`chats/messages/${order.room_id}`) ?? {});
    expect(notice).toMatchObject({
      type: 'noti',
      user_id: 3,
      message: expect.stringContaining('새로운배달비: 30,000'),
    });

    await city.ask('PUT', `/orders/${order.id}/order-finish`, { as: 'customer', body: order });
    expect(copies()).toEqual([expect.objectContaining({ status: 6 }), null, null]);
    expect(tree.get(`transaction/order_users/complete/1/${order.id}`)).toMatchObject({ status: 6 });
  });
});

it('tells everybody in whole sentences who brings an order, and leads them where they may go', async () => {
  const device = { platform: '', user_agent: '', app_version: '', disabled_push: false, created_at: '' };
  for (const user_id of [5, 6])
    city.tables.devices.set(`of ${user_id}`, { ...device, token: `of ${user_id}`, user_id });
  const told: unknown[] = [];
  city.tables.deliver = (token, push) => {
    const { notification, data } = push as { notification: { body: string }; data: { path?: string } };
    told.push([token, notification.body, data.path]);
  };
  const { id, room_id } = await placed();
  const give = async (to: object, before_worker_id: number | null) => {
    const { body } = await city.ask('PUT', `/orders/${id}/delivery`, { as: 'owner', body: to });
    await city.ask('POST', `/orders/${id}/delivery-notification`, { as: 'owner', body: { before_worker_id } });
    return body;
  };
  await give({ delivery_type: 'shop', worker_id: 5, room_id: 'with-hung' }, null);
  const job = await give({ delivery_type: 'agency', agency_id: 1, room_id: 'with-agency' }, 5);
  expect(told).toEqual([
    ['of 5', 'Bạn có đơn cần giao', `/chats/${room_id}/orders/${id}`],
    ['of 5', 'Đơn này không còn do bạn giao nữa', undefined],
    ['of 6', 'Có yêu cầu giao hàng mới', `/chats/with-agency/delivery_orders/${job.delivery_order_id}`],
  ]);
  city.tables.deliver = () => {};
});

it('names a gift in each reader’s language, and calls the owner the second time as the first', async () => {
  const { people, products, shops } = city.city;
  const [, gift] = products.of(1);
  const shop = shops.get(1)!;
  shops.change(shop, { is_service_product: true, service_product_id: gift.id, service_product_limit: 0 });
  const order = await placed();
  shops.change(shop, { is_service_product: false });
  for (const locale of locales)
    expect(order.items_locale_messages[locale]).toContain(`: ${said(gift, 'name', locale)}`);

  const told = vi.spyOn(city.tables, 'push');
  await city.ask('POST', `/orders/place-order-notification-v2/${order.id}`, { as: 'customer' });
  await city.ask('POST', `/orders/${order.id}/send-retry-notification/fcm`, { as: 'customer' });
  const [first, second] = told.mock.calls;
  expect(first[1].message).toContain(said(gift, 'name', people.get(3)!.locale));
  expect(second).toEqual(first);
  told.mockRestore();
});

describe('money after the order', () => {
  const put = (id: number, path: string, body: object = {}, as = 'owner') =>
    city.ask('PUT', `/orders/${id}/${path}`, { as, body });
  const purse = () => city.city.shops.get(1)!.point;
  const points = async () => (await city.ask('GET', '/user-transactions-mass?page=1', { as: 'customer' })).body;
  const sum = (rows: { point: number; status: string }[]) =>
    rows.reduce((total, { point, status }) => total + (status === 'canceled' ? 0 : point), 0);

  it.each<[string, (id: number) => Promise<unknown>]>([
    ['the last step', (id) => put(id, 'change-status/6')],
    ['the end of a day', (id) => put(id, 'order-finish')],
  ])('the shop gets what was paid in points with %s, once, and pays for the first review', async (_, finish) => {
    const { body: before } = await city.ask('GET', '/me', { as: 'customer' });
    const { total } = await points();
    const shop = purse();
    const { id } = await placed({ use_point: 500 });
    expect(purse()).toBe(shop);
    for (let i = 0; i < 3; i++) await finish(id);
    expect(purse()).toBe(shop + 5000);

    const { save_point, benefit_point } = city.tables.orders.get(id)!;
    expect(save_point).toBeGreaterThan(0);
    const body = { shop_id: 1, order_id: id, parent_id: '', comment: 'Good', rating: 5 };
    for (let i = 0; i < 2; i++) await city.ask('POST', '/shop-comments', { as: 'customer', body });
    expect(purse()).toBe(shop + 5000 - 10 * save_point);
    const [paid, earned] = city.tables.shopTransactions.of(1).slice(-2);
    expect([paid, earned]).toMatchObject([
      { category: 'order-point', point: 5000, before: shop },
      { category: 'review-point', point: -10 * save_point, before: shop + 5000 },
    ]);
    const after = await points();
    expect(after.total).toBe(total + 2);
    expect(after.data[0]).toMatchObject({ point: save_point + benefit_point, shop: { name: 'Bún Chả Cô Ba' } });
    const { body: now } = await city.ask('GET', '/me', { as: 'customer' });
    expect(now.point).toBe(before.point - 500 + save_point + benefit_point);
    expect(sum(after.data)).toBe(now.point);
  });

  it('an order that has ended stays as it was', async () => {
    for (const end of [0, 6]) {
      const { id, grand_total } = await placed();
      await put(id, `change-status/${end}`);
      const order = { ship_price: 90_000, shop_delivery_type: 'grab', cooking_minute: 5 };
      for (const path of ['change-price', 'change-shop-delivery-type', 'change-shipping-time', 'reservation-date']) {
        const body = { order, reservation_date: '2030-01-01 10:00' };
        expect([path, (await put(id, path, body)).status]).toEqual([path, 422]);
      }
      expect(city.tables.orders.get(id)).toMatchObject({ grand_total, reservation_date: null });
    }
  });

  describe('at the card gateway', () => {
    const shop = () => city.city.shops.get(1)!;
    let ref: string;
    beforeEach(async () => {
      city.city.shops.change(shop(), { payment_methods: 'meet-cash,online-card' });
      const order_invoice = { ...wish(dish.id), payment_method: 'online-card' };
      const body = { order_invoice, order_transaction: { domain: city.origin } };
      const { domain } = (await city.ask('POST', '/payments/one_pay/data', { as: 'customer', body })).body;
      ref = new URL(domain as string).searchParams.get('ref')!;
    });
    afterEach(() => city.city.shops.change(shop(), { holiday: false, payment_methods: 'meet-cash,bank-transfer' }));
    const send = (page: string, fields: object) =>
      fetch(`${city.origin}/sandbox/paygate/${page}`, {
        method: 'POST',
        body: new URLSearchParams({ ref, ...fields }),
        redirect: 'manual',
      });

    it('a shop that closes meanwhile says so itself', async () => {
      city.city.shops.change(shop(), { holiday: true });
      const { headers } = await send('pay', { card: '0' });
      const query_params = Object.fromEntries(new URL(headers.get('location')!).searchParams);
      const answer = await city.ask('POST', '/payments/one-pay', { as: 'customer', body: { query_params } });
      expect(answer).toEqual({ status: 422, body: { message: '지금은 주문을 받지 않아요' } });
    });

    it('a page that is sent again changes nothing', async () => {
      for (let i = 0; i < 2; i++) await send('code', { code: '123456' });
      expect(city.tables.invoices.all().at(-1)).toMatchObject({ status: 'paid' });
    });
  });

  it('an order that was paid by card keeps its total, whoever brings it', async () => {
    const { id, ship_price, grand_total } = await placed();
    city.tables.orders.change(city.tables.orders.get(id)!, { payment_method: 'online-card' });
    const order = { ship_price: 90_000, shop_delivery_type: 'grab' };
    expect((await put(id, 'change-price', { order })).status).toBe(422);
    const { body } = await put(id, 'change-shop-delivery-type', { order });
    expect(body.order).toEqual({ shop_delivery_type: 'grab', ship_price, grand_total });
  });
});

describe('a delivery is handed on', () => {
  const assign = (id: number, body: object) => city.ask('PUT', `/orders/${id}/delivery`, { as: 'owner', body });

  it("to one of the shop's own people only", async () => {
    const { id } = await placed();
    expect((await assign(id, { delivery_type: 'shop', worker_id: 2, room_id: 'hand-over' })).status).toBe(422);
    const { body } = await assign(id, { delivery_type: 'shop', worker_id: 5, room_id: 'hand-over' });
    expect(body).toMatchObject({ worker_id: 5, worker: { id: 5 }, delivery_room_id: 'hand-over', agency_id: null });
    expect((await city.ask('PUT', `/orders/${id}/change-status/4`, { as: 'worker', body: {} })).status).toBe(200);
    expect((await city.ask('PUT', `/orders/${id}/change-status/0`, { as: 'worker', body: {} })).status).toBe(403);
    expect((await assign(id, { delivery_type: '', worker_id: '', room_id: 'r2' })).body).toMatchObject({
      worker_id: null,
    });
  });

  it('to an agency, which hands it to a rider or gives it back', async () => {
    const { id } = await placed();
    const { body } = await assign(id, { delivery_type: 'agency', agency_id: 1, worker_id: 5, room_id: 'job' });
    const job = body.delivery_order;
    expect(body).toMatchObject({ worker_id: null, agency_id: 1, delivery_order_id: job.id });
    expect(job).toMatchObject({
      status: 'pending',
      room_id: 'job',
      agency: { owner: { id: 6 } },
      shop: { owner: { id: 3 } },
    });

    const job$ = (path: string, as: string, form: object = {}) =>
      city.ask('PUT', `/delivery-orders/${job.id}/${path}`, { as, body: form });
    expect((await job$('delivery', 'owner', { worker_id: 5 })).status).toBe(403);
    expect((await job$('delivery', 'agency', { worker_id: 2 })).status).toBe(422);
    expect((await job$('delivery', 'agency', { worker_id: 5 })).body).toMatchObject({
      worker_id: 5,
      order: { worker_id: 5 },
    });
    expect((await job$('change-status/processing', 'worker')).status).toBe(200);
    expect((await job$('change-status/reception', 'agency')).status).toBe(422);
    const { delivery_order } = (await job$('change-status/canceled', 'agency')).body;
    expect(delivery_order).toMatchObject({
      status: 'canceled',
      worker_id: null,
      order: { agency_id: null, delivery_type: '' },
    });
    expect((await job$('change-status/completed', 'agency')).status).toBe(422);
  });

  it.each([
    ['change-status/0', 'canceled', '배달 요청을 취소하였습니다'],
    ['change-status/6', 'completed', '배달을 완료 하였습니다'],
    ['order-finish', 'completed', '배달을 완료 하였습니다'],
  ])('and the job ends with its order: %s', async (end, status, message) => {
    const order = await placed();
    writeCopies(order);
    const { body } = await assign(order.id, { delivery_type: 'agency', agency_id: 1, room_id: `job-${end.slice(-1)}` });
    const { id, room_id } = body.delivery_order;
    const { tree } = city.realtime;
    const copies = [`delivery_orders/${id}`, `agency_delivery_orders/1/${id}`, `shop_delivery_orders/1/${id}`];
    tree.update('transaction', Object.fromEntries(copies.map((copy) => [copy, body.delivery_order])));
    const told = vi.spyOn(city.tables, 'push');
    await city.ask('PUT', `/orders/${order.id}/${end}`, { as: 'owner', body: {} });

    expect(copies.map((copy) => tree.get(`transaction/${copy}/status`))).toEqual([status, null, null]);
    expect(Object.values(tree.get<object>(`chats/messages/${room_id}`)!)).toMatchObject([{ message }]);
    expect(told).toHaveBeenCalledWith(6, expect.objectContaining({ message }));
    told.mockRestore();
    const late = await city.ask('PUT', `/delivery-orders/${id}/delivery`, { as: 'agency', body: { worker_id: 5 } });
    expect(late).toEqual({ status: 422, body: { message: '변경할 수 없는 주문상태입니다' } });
  });
});
