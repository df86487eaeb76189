import { afterAll, beforeAll, describe, expect, it } from 'vitest';

import { openCity, sleeplessShop, wish, type TestCity } from '../testing';

describe('vouchers of a shop', () => {
  let city: TestCity;
  beforeAll(async () => {
    city = await openCity('owner', 'owner2', 'customer', 'manager');
  });
  afterAll(() => city.close());

  const draft = {
    type: 'shop',
    shop_id: 1,
    name: 'Thanks',
    currency: 'VND',
    price: 20_000,
    use_type: 'day',
    period_day: '7',
  };
  const make = (changes = {}, as = 'owner') => city.ask('POST', '/coupons', { as, body: { ...draft, ...changes } });

  it.each<[string, object, string, number]>([
    ['the owner’s own', {}, 'owner', 200],
    ['for somebody else’s shop', {}, 'owner2', 403],
    ['by a customer', {}, 'customer', 403],
    ['without a shop', { shop_id: '' }, 'owner', 422],
    ['an amount that isn’t offered', { price: 12_345 }, 'owner', 422],
    ['any amount, by the operator', { price: 12_345 }, 'manager', 200],
    ['for no shop, by an owner', { type: 'event' }, 'owner', 403],
    ['without days', { period_day: '' }, 'owner', 422],
    ['for ever', { period_day: '9'.repeat(15) }, 'owner', 422],
    ['beyond all calendars', { use_start_at: '+275760-09-13' }, 'owner', 422],
    ['in no currency', { currency: 'constructor' }, 'owner', 422],
  ])('makes one: %s', async (_what, changes, as, status) => {
    expect((await make(changes, as)).status).toBe(status);
  });

  it('keeps its dates when it is read and saved again', async () => {
    const period = {
      use_type: 'period',
      use_start_at: '2990-01-01T03:00:00.000Z',
      use_end_at: '2990-02-01T16:59:00.000Z',
    };
    const { body: coupon } = await make(period);
    expect(coupon).toMatchObject(period);
    const saved = await city.ask('PUT', `/coupons/${coupon.id}`, { as: 'owner', body: coupon });
    expect(saved.body).toMatchObject(period);
  });

  it('sends one at a time, which the customer can use at once and keeps when it is deleted', async () => {
    const { body: coupon } = await make();
    const send = () => city.ask('POST', `/coupons/${coupon.id}/from-shop-to-users/1`, { as: 'owner', body: coupon });
    expect((await send()).body.user_coupons).toMatchObject([{ is_use: true }]);
    expect((await send()).status).toBe(422);
    const mine = async () => (await city.ask('GET', '/users/my/coupons', { as: 'customer' })).body.data;
    expect((await mine())[0]).toMatchObject({ name: 'Thanks', price: 20_000 });

    await city.ask('DELETE', `/coupons/${coupon.id}`, { as: 'owner' });
    expect((await mine())[0]).toMatchObject({ name: 'Thanks' });
    expect((await city.ask('GET', `/coupons/${coupon.id}/edit`, { as: 'owner' })).status).toBe(404);
  });

  it('sends one that begins later only once, too', async () => {
    const period = { use_type: 'period', use_start_at: '2990-01-01', use_end_at: '2990-02-01' };
    const { id } = (await make(period)).body;
    const send = () => city.ask('POST', `/coupons/${id}/from-shop-to-users/1`, { as: 'owner', body: {} });
    expect([(await send()).status, (await send()).status]).toEqual([200, 422]);
  });

  it('takes its amount off an order, and counts as used then', async () => {
    sleeplessShop(city);
    const { body: coupon } = await make({ name: 'Once' });
    const sent = await city.ask('POST', `/coupons/${coupon.id}/from-shop-to-users/1`, { as: 'owner', body: coupon });
    const user_coupon_id = sent.body.user_coupons[0].id;
    const dish = city.city.products.of(1).find(({ price }) => price >= 40_000)!;
    const order = await city.ask('POST', '/orders/place-order-v2', {
      as: 'customer',
      body: { ...wish(dish.id), user_coupon_id },
    });
    expect(order.body.order.user_coupon).toMatchObject({ price: 20_000 });
    const { data } = (await city.ask('GET', '/user-coupons-mass?search_text=once', { as: 'owner' })).body;
    expect(data).toMatchObject([{ name: 'Once', status: 'completed', is_use: false }]);
  });

  it('lets customers take only what is shown to them', async () => {
    const { body: hidden } = await make({ type: 'shop_coupon', is_display: false });
    const { body: sent } = await make();
    for (const { id } of [hidden, sent])
      expect((await city.ask('POST', `/coupons/${id}/download`, { as: 'customer', body: {} })).status).toBe(422);
  });
});
