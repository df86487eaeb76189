import { afterAll, beforeAll, expect, it } from 'vitest';

import { openCity, sleeplessShop, wish, type TestCity } from '../testing';

let city: TestCity;
beforeAll(async () => {
  city = await openCity('worker', 'owner', 'owner2', 'manager');
  sleeplessShop(city, { is_discount: false });
});
afterAll(() => city.close());

const get = async (path: string, as = 'owner') => (await city.ask('GET', path, { as })).body;

/** All that Mrs Ba's noodle shop sees of its day. */
async function seen(dish: string) {
  const { shop_sale, shop_transaction, sales_item } = await get('/shop-statistics/index?filter_shop=1');
  const [sums, counts] = [shop_sale[0].chart_data_sum, shop_sale[0].chart_data_cnt];
  const [item] = (await get(`/shop-statistics/order-items?filter_period=day&search_text=${dish}`)).data;
  return {
    orders: counts.hour_of_day_sum,
    amount: sums.hour_of_day_sum,
    transactions: shop_transaction[0].chart_data.hour_of_day_sum,
    portions: item?.qty_sum ?? 0,
    ranked: sales_item.data.length,
    customers: (await get('/shop-customers')).total,
    payments: (await get('/order-invoices-mass?filter_status=paid,completed')).total,
    placed: (await get('/orders')).total,
  };
}

it('moves every figure of a shop with one order, paid by card and finished', async () => {
  const dish = city.city.products.of(1)[0];
  const before = await seen(dish.name);

  const body = {
    order_invoice: { ...wish(dish.id), payment_method: 'online-card' },
    order_transaction: { domain: city.origin },
  };
  const visit = (await city.ask('POST', '/payments/one_pay/data', { as: 'worker', body })).body;
  const ref = new URL(visit.domain).searchParams.get('ref')!;
  const card = new URLSearchParams({ ref, card: '0' });
  await fetch(`${city.origin}/sandbox/paygate/pay`, { method: 'POST', body: card, redirect: 'manual' });
  const order = city.tables.orders.all().at(-1)!;
  for (const status of [2, 3, 4, 5, 6]) {
    await city.ask('PUT', `/orders/${order.id}/change-status/${status}`, { as: 'owner', body: {} });
  }

  expect(await seen(dish.name)).toEqual({
    orders: before.orders + 1,
    amount: before.amount + order.grand_total / 1000,
    transactions: before.transactions + 1,
    portions: before.portions + 3,
    ranked: before.ranked,
    customers: before.customers + 1,
    payments: before.payments + 1,
    placed: before.placed + 1,
  });
  const [payment] = (await get('/order-invoices-mass')).data;
  expect(payment).toMatchObject({ order_id: order.id, status: 'paid', shop_invoice_id: null });
});

it('pays out each card payment once, to the shop that earned it', async () => {
  const { data } = await get('/shop-invoices-mass');
  const payouts = await Promise.all(data.map(({ id }: { id: number }) => get(`/shop-invoices/${id}`)));
  const covered = payouts.flatMap(({ order_invoices }) => order_invoices) as { id: number; shop: { id: number } }[];
  expect(new Set(covered.map(({ id }) => id)).size).toBe(covered.length);
  for (const { shop, remittance_amount, order_invoices } of payouts) {
    const amounts = order_invoices.map(({ grand_total }: { grand_total: number }) => grand_total);
    expect(amounts.reduce((sum: number, amount: number) => sum + amount, 0)).toBe(remittance_amount);
    expect(order_invoices.every((one: { shop: { id: number } }) => one.shop.id === shop.id)).toBe(true);
  }

  // Nobody sees the money of others.
  const path = `/shop-invoices/${data[0].id}`;
  const statuses = ['owner', 'manager', 'owner2', 'worker', ''].map((as) => city.ask('GET', path, { as }));
  expect((await Promise.all(statuses)).map(({ status }) => status)).toEqual([200, 200, 404, 404, 404]);
  expect((await city.ask('GET', '/order-invoices-mass')).body).toMatchObject({ data: [], total: 0 });
});
