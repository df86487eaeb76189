import { afterAll, beforeAll, expect, it } from 'vitest';

import { openCity, type Answer, type TestCity } from '../testing';

let city: TestCity;
beforeAll(async () => {
  city = await openCity('customer', 'owner', 'manager', 'supporter');
});
afterAll(() => city.close());

const list = async (query = '', as = 'manager'): Promise<Answer['body'][]> =>
  (await city.ask('GET', `/manage-todos-mass?page=1${query}`, { as })).body.data;

it.each([
  ['GET', '/manage-todos'],
  ['GET', '/manage-todos-mass'],
  ['GET', '/manage-todos-ing'],
  ['GET', '/manage-todos/101'],
  ['GET', '/manage-todos/shops/1/histories'],
  ['GET', '/manage-todos/users/1/histories'],
  ['GET', '/shop-manage/dashboard'],
  ['POST', '/manage-todos'],
  ['PUT', '/manage-todos/101'],
  ['PUT', '/manage-todos/101/status/completed'],
  ['DELETE', '/manage-todos/101'],
])('%s %s is for the operator alone', async (method, path) => {
  const body = method === 'GET' ? undefined : { type: 'custom', title: 'Mine', comment: 'Mine' };
  expect((await city.ask(method, path, { as: 'owner', body })).status).toBe(403);
  expect((await city.ask(method, path, { body })).status).toBe(401);
});

it('leads a to-do from its title to the history of its shop', async () => {
  const draft = { type: 'custom', title: 'Visit them', shop_id: '2', status: 'completed', id: 101 };
  expect((await city.ask('POST', '/manage-todos', { as: 'manager', body: { ...draft, title: ' ' } })).status).toBe(422);
  expect((await city.ask('POST', '/manage-todos', { as: 'manager', body: draft })).status).toBe(200);
  const [todo] = await list('&filter_status=reception');
  expect(todo).toMatchObject({ title: 'Visit them', shop_id: 2, request_user_name: 'Alex Tan' });

  const lead = (status: string, comment: string) =>
    city.ask('PUT', `/manage-todos/${todo.id}/status/${status}`, { as: 'manager', body: { ...todo, comment } });
  expect((await lead('completed', ' ')).status).toBe(422);
  expect((await lead('reception', 'Back again')).status).toBe(422);
  expect((await lead('completed', 'Been there')).status).toBe(200);
  const { body } = await city.ask('GET', '/manage-todos/shops/2/histories', { as: 'manager' });
  expect(body).toMatchObject([
    { id: todo.id, status: 'completed', comment: 'Been there', process_user_name: 'Alex Tan' },
  ]);
});

it('a reported review comes up by itself, and keeps its languages while others are changed', async () => {
  const body = { description: 'Not true', complaint_user_id: 3, shop_id: 1 };
  await city.ask('POST', '/complaints', { as: 'customer', body });
  const [todo] = await list();
  expect(todo).toMatchObject({
    type: 'complaint',
    description: 'Not true',
    user_id: 3,
    request_user_name: 'Mina Park',
  });
  expect(todo.title).toBe('Report: Nguyễn Thị Ba');
  await city.ask('PUT', `/manage-todos/${todo.id}`, { as: 'manager', body: { ...todo, backup_user_id: 7 } });
  const korean = await city.ask('GET', `/manage-todos/${todo.id}`, { as: 'manager', headers: { locale: 'ko' } });
  expect(korean.body).toMatchObject({ title: '신고: Nguyễn Thị Ba', backup_user: { name: 'Alex Tan' } });
});

it('supporters find the to-dos and every shop, and open what they are sent to', async () => {
  const get = async (path: string) => (await city.ask('GET', path, { as: 'supporter' })).body;
  expect((await get('/manage-todos-ing')).reception.length).toBeGreaterThan(0);
  expect((await get('/shops?sort_key=updated_at&sort_direction=desc')).total).toBe(city.city.shops.all().length);
  expect(await get('/shops/2')).toMatchObject({ id: 2 });
  expect((await get('/shop-manage/shop-managers')).length).toBe(2);
  expect((await get('/search-text/shops?search_text=Ba')).length).toBeGreaterThan(0);
  expect(await get('/search/user-email/owner@tovelo.test')).toMatchObject({ id: 3 });
  expect((await city.ask('GET', '/orders/1', { as: 'supporter' })).status).not.toBe(200);
});
