import { afterAll, beforeAll, describe, expect, it } from 'vitest';

import { openCity, type TestCity } from '../testing';

describe('biz money', () => {
  let city: TestCity;
  beforeAll(async () => {
    city = await openCity('owner', 'customer', 'manager');
  });
  afterAll(() => city.close());

  const list = async (as: string, query = '') =>
    (await city.ask('GET', `/shop-transactions-mass?page=1${query}`, { as })).body;

  it('shows the movements of the shops that somebody runs, up to today’s balance', async () => {
    const { data } = await list('owner');
    const latest = data[0];
    const shop = city.city.shops.get(latest.shop.id)!;
    expect(latest.histories[0].final_shop_point).toBe(shop.point);
    expect((await list('customer')).total).toBe(0);
    expect((await list('manager')).total).toBeGreaterThan((await list('owner')).total);
    expect((await list('owner', '&search_text=nothing')).total).toBe(0);
    expect((await city.ask('GET', '/shop-transactions-mass')).status).toBe(401);
  });
});
