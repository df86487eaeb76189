import { afterAll, beforeAll, describe, expect, it } from 'vitest';

import { openCity, type TestCity } from '../testing';

describe('a request for biz money', () => {
  let city: TestCity;
  beforeAll(async () => {
    city = await openCity('owner', 'owner2', 'manager');
  });
  afterAll(() => city.close());

  const draft = { shop_id: 1, payment_method: 'bank-transfer', payment_currency: 'VND', payment_price: 500_000 };
  const make = (changes = {}, as = 'owner') =>
    city.ask('POST', '/request-points', { as, body: { ...draft, note: 'Ba', grand_total: 1, ...changes } });
  const act = (action: string, id: number, as = 'manager') =>
    city.ask('PUT', `/request-points-${action}/${id}`, { as, body: { id, credit_point: 9e9 } });
  const balance = () => city.city.shops.get(1)!.point;

  it('gets its sums from the backend, and only an account of the operator to pay to', async () => {
    const { body } = await make({ bank_account: 'mine' });
    expect(body).toMatchObject({ status: 'pending', grand_total: 550_000, credit_point: 500_000 });
    expect(body.bank_account).toContain('TOVELO');
    expect((await make({ payment_price: 1 })).status).toBe(422);
    expect((await make({}, 'owner2')).status).toBe(403);
  });

  it('credits the shop once, and can be undone when it was approved by mistake', async () => {
    const before = balance();
    const { id } = (await make()).body;
    expect((await act('approve', id, 'owner')).status).toBe(403);
    expect((await act('temporary-approve', id)).body.status).toBe('temporary-completed');
    expect(balance()).toBe(before + 500_000);
    expect((await act('approve', id)).body.status).toBe('completed');
    expect((await act('approve', id)).status).toBe(422);
    expect(balance()).toBe(before + 500_000);
    expect((await act('approve-cancel', id)).body.status).toBe('canceled');
    expect(balance()).toBe(before);
  });

  it('is withdrawn by its shop only while nobody has confirmed it', async () => {
    const { id } = (await make()).body;
    expect((await act('request-cancel', id, 'owner2')).status).toBe(403);
    expect((await act('request-cancel', id, 'owner')).body.status).toBe('canceled');
    expect((await act('approve', id)).status).toBe(422);
  });
});
