import { afterAll, beforeAll, expect, it } from 'vitest';

import { openCity, sleeplessShop, wish, type TestCity } from './testing';

let city: TestCity;
beforeAll(async () => {
  city = await openCity('customer', 'owner');
});
afterAll(() => city.close());

const play = async (name: string) => (await fetch(`${city.origin}/sandbox/scene/${name}`, { method: 'POST' })).status;
const statuses = async (...paths: string[]) => {
  const answers: number[] = [];
  for (const path of paths) answers.push((await city.ask('GET', path, { as: 'customer' })).status);
  return answers;
};

it('fails one request, or all until the city is fresh again', async () => {
  await play('status-429');
  expect(await statuses('/me', '/me')).toEqual([429, 200]);
  await play('broken');
  expect(await statuses('/me', '/home-index')).toEqual([500, 500]);
  await play('fresh');
  expect(await statuses('/me', '/home-index')).toEqual([200, 200]);
  expect([await play('status-999'), await play('__proto__')]).toEqual([404, 404]);
});

it('empties every list, also for those who have ordered', async () => {
  sleeplessShop(city);
  const body = wish(city.city.products.of(1)[0].id);
  expect((await city.ask('POST', '/orders/place-order-v2', { as: 'customer', body })).status).toBe(200);

  const lists = ['/users/my/orders', '/radius-shops-v4', '/users/my/coupons', '/promotions', '/shops'];
  const totals = async () =>
    Promise.all(lists.map(async (path) => (await city.ask('GET', path, { as: 'customer' })).body.total as number));
  const before = await totals();
  expect(before.slice(0, 2).every(Boolean)).toBe(true);
  await play('empty');
  expect(await totals()).toEqual(lists.map(() => 0));
  expect(await statuses('/home-index', '/home-shops-products-v2', '/myinfo', '/category-shops/index')).toEqual([
    200, 200, 200, 200,
  ]);
  await play('fresh');
  expect(await totals()).toEqual(before);
});

it('has only its own shops again after the scene with a thousand more', async () => {
  const total = async () => (await city.ask('GET', '/radius-shops-v4', { as: 'customer' })).body.total as number;
  const usual = await total();
  await play('thousand');
  expect(await total()).toBeGreaterThan(usual + 900);
  await play('fresh');
  expect(await total()).toBe(usual);
});

it('tells no more than it promises while it is "bare"', async () => {
  const row = async () => (await city.ask('GET', '/promotion-shops', { as: 'customer' })).body.data[0] as object;
  const whole = await row();
  await play('bare');
  const { promotions, ...told } = (await row()) as { promotions: object[] };
  expect(Object.keys(promotions[0])).toEqual(['text']);
  expect(whole).toMatchObject(told);
  expect(Object.keys(told)).toHaveLength(7);
  await play('fresh');
  expect(await row()).toEqual(whole);
});
