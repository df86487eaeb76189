import { afterAll, beforeAll, expect, it } from 'vitest';

import { openCity, sleeplessShop, wish, type TestCity } from '../testing';

let city: TestCity;
beforeAll(async () => {
  city = await openCity('customer', 'owner', 'owner2', 'manager');
});
afterAll(() => city.close());

const get = async (path: string, as = 'owner') => (await city.ask('GET', path, { as })).body;
const idsOf = (rows: { id: number }[]) => rows.map(({ id }) => id);

it('shows each person the shops that they run, in the order in which they were picked', async () => {
  expect(idsOf((await get('/dashboard/owner?filter_shop=')).shops)).toEqual([1, 2, 3]);
  expect(idsOf((await get('/dashboard/owner?filter_shop=3,4,1')).shops)).toEqual([3, 1]);
  expect(idsOf(await get('/myshops?filter_shop=12,7', 'manager'))).toEqual([12, 7]);
  expect((await get('/shop-statistics/index?filter_shop=1', 'owner2')).shop_sale).toEqual([]);
  expect((await get('/shop-statistics/order-items', 'customer')).total).toBe(0);
  for (const path of ['/dashboard/owner', '/shop-statistics/index', '/shop-statistics/order-items']) {
    expect((await city.ask('GET', path)).status).toBe(401);
  }
});

it('counts an order at once, in every figure, and no longer when it is called off', async () => {
  sleeplessShop(city, { is_discount: false });
  const dish = city.city.products.of(1).at(-1)!;
  const figures = async () => {
    const { shop_sale } = await get('/shop-statistics/index?filter_shop=1');
    const items = (await get(`/shop-statistics/order-items?filter_period=day&search_text=${dish.name}`)).data;
    const [{ chart_data_sum: sums, chart_data_cnt: counts }] = shop_sale;
    return [
      counts.hour_of_day_sum,
      counts.day_of_to_week_sum,
      counts.day_of_to_month_sum,
      items[0]?.qty_sum ?? 0,
      sums.hour_of_day_sum,
    ];
  };
  const before = await figures();
  const body = { ...wish(dish.id), grand_total: undefined };
  const { order } = (await city.ask('POST', '/orders/place-order-v2', { as: 'customer', body })).body;
  const [day, week, month, sold, sum] = before;
  expect(await figures()).toEqual([day + 1, week + 1, month + 1, sold + 3, sum + order.grand_total / 1000]);
  await city.ask('PUT', `/orders/${order.id}/change-status/0`, { as: 'customer', body: {} });
  expect(await figures()).toEqual(before);
});

it('tells of another day what was known at its end', async () => {
  const sale = async (days: number) => {
    const date = new Date(Date.now() - days * 86_400_000).toISOString();
    return (await get(`/shop-statistics/index?filter_shop=1&filter_date=${date}`)).shop_sale[0].chart_data_cnt;
  };
  const [today, yesterday] = [await sale(0), await sale(1)];
  expect(yesterday.hour_of_day_sum).toBe(today.hour_of_yesterday_sum);
  expect(yesterday.hour_of_day_values[0].data).toHaveLength(24);
  expect(yesterday.hour_of_day_sum).toBeGreaterThan(5);
});
