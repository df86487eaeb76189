import { afterAll, beforeAll, describe, expect, it } from 'vitest';

import { openCity, type TestCity } from '../testing';

describe('advertisements', () => {
  let city: TestCity;
  beforeAll(async () => {
    city = await openCity('owner', 'owner2', 'manager', 'customer');
  });
  afterAll(() => city.close());

  const product = (category: string) => city.city.appProducts.all().find((one) => one.category === category)!;
  const buy = (category: string, body = {}, as = 'owner') =>
    city.ask('POST', '/app-orders', { as, body: { shop_id: 2, product_id: product(category).id, ...body } });
  const shop = () => city.city.shops.get(2)!;
  const onHome = async () => {
    const { body } = await city.ask('GET', '/home-index');
    return body.home_banners.map(({ shop_id }: { shop_id: number }) => shop_id);
  };

  it('list a shop among the premium ones for as long as it paid, one time after the other', async () => {
    const before = shop().point;
    const first = (await buy('premium')).body;
    expect(shop().point).toBe(before - 400_000);
    expect((await city.ask('GET', '/shops/2/simple')).body.shop_class).toBe('premium');
    city.city.shops.change(shop(), { point: 500_000 });
    const second = (await buy('premium')).body;
    expect(second.display_start_at_static).toBe(first.display_end_at_static);
    expect(shop().premium_end_at_static).toBe(second.display_end_at_static);
    const [latest] = (await city.ask('GET', '/shop-transactions-mass', { as: 'owner' })).body.data;
    expect(latest).toMatchObject({ category: 'advertising', point: -400_000, note: `#${second.id}` });
  });

  it('cost nothing when there is too little money', async () => {
    city.city.shops.change(shop(), { point: 99_999 });
    const { status, body } = await buy('highlight');
    expect([status, body.code]).toEqual([422, 'require_shop_point']);
    expect(shop()).toMatchObject({ point: 99_999, highlight_end_at_static: null });
  });

  it('bring a banner of the shop to the home page, and a new one once it is made', async () => {
    city.city.shops.change(shop(), { point: 900_000 });
    const banners = async () => (await city.ask('GET', '/shops/2/banners', { as: 'owner' })).body;
    const [banner] = await banners();
    expect(await onHome()).not.toContain(2);
    expect((await buy('home', { banner_id: banner.id, shop_id: 1 })).status).toBe(422);
    expect((await buy('home-middle', { banner_id: banner.id })).status).toBe(422);
    expect((await buy('home', { banner_id: banner.id })).body.status).toBe('completed');
    expect((await onHome()).filter((id: number) => id === 2)).toHaveLength(1);

    expect((await buy('home', { banner_id: '0' })).body).toMatchObject({
      status: 'pending',
      display_end_at_static: null,
    });
    expect((await banners()).at(-1)).toMatchObject({ position: 'home', display_end_at_local: null, files: [] });
    expect((await onHome()).filter((id: number) => id === 2)).toHaveLength(1);
  });

  it('are the business of those who run the shop', async () => {
    const [own] = (await city.ask('GET', '/app-orders-mass', { as: 'owner' })).body.data;
    const statuses = (path: string, ...people: string[]) =>
      Promise.all(people.map(async (as) => (await city.ask('GET', path, { as })).status));
    expect(await statuses(`/app-orders/${own.id}`, 'owner', 'manager', 'owner2')).toEqual([200, 200, 403]);
    expect(await statuses('/shops/2/banners', 'manager', 'owner2')).toEqual([200, 403]);
    expect((await buy('highlight', {}, 'owner2')).status).toBe(403);
    expect((await city.ask('GET', '/app-orders-mass', { as: 'customer' })).body.total).toBe(0);
    expect((await city.ask('GET', '/app-orders/999999', { as: 'owner' })).body).toEqual({});
  });
});
