import { afterAll, beforeAll, describe, expect, it } from 'vitest';

import { openCity, type TestCity } from '../testing';

let city: TestCity;
beforeAll(async () => {
  city = await openCity('customer', 'customer2', 'manager', 'supporter');
});
afterAll(() => city.close());

const as = (name: string, body?: unknown) => ({ as: name, body });
/** The app sends the bare word. */
const lead = (path: string, name: string) =>
  city.ask('PUT', `${path}/status/completed`, { ...as(name, 'completed'), headers: { 'content-type': 'text/plain' } });

describe('an application for a new shop', () => {
  const draft = {
    owner_name: 'Mina Park',
    owner_calling_code: '84',
    owner_telephone: '905112201',
    shop_name: 'Mina’s Kimbap',
    address: '3 An Thượng 2',
    lat: 16.05,
    lng: 108.24,
    status: 'completed',
    user_id: 7,
  };
  const file = async () => {
    await city.ask('POST', '/owner-joins', as('customer', draft));
    return (await city.ask('GET', '/owner-joins-mass?page=1', as('customer'))).body.data[0];
  };

  it('is received, whatever it says of itself, and comes before the operator', async () => {
    const join = await file();
    expect(join).toMatchObject({ status: 'reception', user_name: 'Mina Park', shop_name: 'Mina’s Kimbap' });
    const { body } = await city.ask('GET', '/shop-manage/dashboard', as('manager'));
    expect(body.owner_joins[0]).toMatchObject({ id: join.id, status_name: 'Received' });
    expect(body.todo_reception_processing.reception[0]).toMatchObject({ redirect_path: `/owner-joins/${join.id}` });
  });

  it.each([{ owner_name: ' ' }, { lat: null }, { lat: '' }, { lng: 999 }, { address: '' }, { owner_calling_code: '' }])(
    'is refused with %o',
    async (changes) => {
      const { status } = await city.ask('POST', '/owner-joins', as('customer', { ...draft, ...changes }));
      expect(status).toBe(422);
    },
  );

  it('is seen by its applicant and the operator alone, and decided by the operator', async () => {
    const { id } = await file();
    const path = `/owner-joins/${id}`;
    expect((await city.ask('GET', '/owner-joins-mass', as('customer2'))).body.total).toBe(0);
    expect((await city.ask('GET', path, as('customer2'))).status).toBe(403);
    expect((await city.ask('PUT', path, as('customer2', draft))).status).toBe(403);
    expect((await lead(path, 'customer')).status).toBe(403);
    expect((await city.ask('DELETE', path, as('customer'))).status).toBe(403);

    expect((await city.ask('PUT', path, as('customer', { ...draft, shop_name: 'Kimbap' }))).status).toBe(200);
    expect((await lead(path, 'manager')).status).toBe(200);
    expect((await city.ask('PUT', path, as('customer', draft))).status).toBe(422);
    const { body } = await city.ask('GET', path, as('customer'));
    expect(body).toMatchObject({ shop_name: 'Kimbap', status: 'completed', process_user_name: 'Alex Tan' });
    const { body: desk } = await city.ask('GET', '/shop-manage/dashboard', as('manager'));
    const { reception, processing } = desk.todo_reception_processing;
    expect([...reception, ...processing].map(({ redirect_path }) => redirect_path)).not.toContain(path);
    expect((await city.ask('GET', path, as('supporter'))).status).toBe(200);
  });
});

describe('an entry request', () => {
  const form = {
    task_shop_name: 'Linh Tea',
    task_shop_calling_code: '84',
    task_shop_telephone: '905112202',
    city: 'danang',
    status: 'completed',
    shop_id: 1,
  };
  const ask = (as: string, changes = {}) =>
    city.ask('POST', '/shop-tasks', { as, body: { shop_task_form: { ...form, ...changes } } });
  const open = async (as: string) => (await city.ask('GET', '/shop-tasks/create/edit/onboard', { as })).body;

  it('is one for each person, and leads to their shop', async () => {
    expect((await open('customer2')).id).toBe('');
    const { id } = (await ask('customer2')).body.shop_task;
    expect((await ask('customer2', { note: 'Zalo' })).body.shop_task.id).toBe(id);
    expect(await open('customer2')).toMatchObject({ id, form: { note: 'Zalo', status: 'pending', shop_id: null } });

    const waiting = async () => {
      const { body } = await city.ask('GET', '/manage-todos-ing', { as: 'supporter' });
      return body.reception.filter(({ type }: { type: string }) => type === 'shop-task').length as number;
    };
    expect(await waiting()).toBe(1);
    const store = (as: string) => city.ask('POST', `/shop-tasks/${id}/store-shop`, { as, body: {} });
    expect((await store('customer2')).status).toBe(403);
    expect((await store('manager')).status).toBe(200);
    expect((await store('manager')).status).toBe(422);
    expect(await waiting()).toBe(0);
    expect((await city.ask('GET', '/myshops', { as: 'customer2' })).body).toMatchObject([{ name: 'Linh Tea' }]);
    expect((await open('customer2')).form.status).toBe('completed');
  });

  it.each([{ task_shop_name: '' }, { task_shop_telephone: '' }, { task_shop_telephone: '12-3' }, { city: 'atlantis' }])(
    'is refused with %o',
    async (changes) => expect((await ask('customer', changes)).status).toBe(422),
  );

  it('is changed by nobody else', async () => {
    const { id } = (await ask('customer2')).body.shop_task;
    const changed = { as: 'customer', body: { shop_task_form: form } };
    expect((await city.ask('PUT', `/shop-tasks/${id}`, changed)).status).toBe(403);
  });
});
