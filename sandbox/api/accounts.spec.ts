import { afterAll, beforeAll, describe, expect, it } from 'vitest';

import { openCity, sleeplessShop, wish, type TestCity } from '../testing';

let city: TestCity;
beforeAll(async () => {
  city = await openCity('customer', 'owner');
});
afterAll(() => city.close());

const post = (path: string, body: object = {}, token = '') =>
  city.ask('POST', path, { body, headers: { ...(token && { authorization: `Bearer ${token}` }) } });
const whoIs = async (token: string) =>
  (await city.ask('GET', '/me', { headers: { authorization: `Bearer ${token}` } })).status;
const signIn = async (email = 'customer2@tovelo.test', password = 'tovelo1234') => post('/login', { email, password });
const token = async (): Promise<string> => (await signIn()).body.token as string;

describe('a token', () => {
  it('ends with its own sign-out, not with that of another device', async () => {
    const [phone, laptop] = [await token(), await token()];
    await post('/logout', {}, phone);
    expect([await whoIs(phone), await whoIs(laptop)]).toEqual([401, 200]);
  });

  it('signs out all other devices', async () => {
    const [phone, laptop] = [await token(), await token()];
    await city.ask('PUT', '/me/logout', { body: {}, headers: { authorization: `Bearer ${phone}` } });
    expect([await whoIs(phone), await whoIs(laptop)]).toEqual([200, 401]);
  });

  it.each(['', 'x', 'undefined', '__proto__'])('"%s" is refused', async (text) => expect(await whoIs(text)).toBe(401));
});

it('a device gets no pushes after its user has signed out', async () => {
  const heard: string[] = [];
  city.tables.deliver = (device) => void heard.push(device);
  const headers = { authorization: `Bearer ${await token()}`, device: 'tablet' };
  const ring = () => city.tables.push(2, { title: 'x', message: 'x' });
  await city.ask('POST', '/devices-with-push-token', { headers, body: { token: 'tablet' } });
  ring();
  await city.ask('POST', '/logout', { headers, body: {} });
  ring();
  expect(heard).toEqual(['tablet']);
});

describe('signing up', () => {
  const form = { email: 'New@Example.org ', name: 'Noa', password: 'long enough', terms_accepted: true };

  it('makes an account that its password opens', async () => {
    expect((await post('/register', { ...form, password_confirmation: form.password })).status).toBe(200);
    const { body } = await signIn('new@example.org', form.password);
    expect(body.user).toMatchObject({ name: 'Noa', email: 'new@example.org', roles: [], unread_count: 2 });
    expect(JSON.stringify(body.user)).not.toMatch(/password/);
    await post('/expire', {}, body.token as string);
    expect([await whoIs(body.token as string), (await signIn('new@example.org', form.password)).status]).toEqual([
      401, 422,
    ]);
  });

  it.each([
    ['a taken address', { email: 'OWNER@tovelo.test' }],
    ['no address', { email: 'x' }],
    ['a short password', { password: 'short', password_confirmation: 'short' }],
    ['two passwords', { password_confirmation: 'something else' }],
    ['no consent', { terms_accepted: false }],
  ])('refuses %s', async (_, change) => {
    const body = { ...form, email: 'other@example.org', password_confirmation: form.password, ...change };
    expect((await post('/register', body)).status).toBe(422);
  });
});

describe('a code by text message', () => {
  const ask = async (telephone: string) =>
    (await post('/find-user-id-sms', { calling_code: '84', telephone, type: 'aws' })).body as Record<string, string>;
  const enter = (telephone: string, code: string, ticket: Record<string, string>) =>
    city.ask('GET', `/login/telephone/84/${telephone}/${code}?${new URLSearchParams(ticket).toString()}`);

  it('opens the account of its number, also with a leading 0', async () => {
    const { status, body } = await enter('905112202', '123456', await ask('0905112202'));
    expect([status, body[0].user.id]).toEqual([200, 2]);
    expect(await whoIs(body[0].token as string)).toBe(200);
  });

  it('lets a new number sign up', async () => {
    const { body } = await enter('388000111', '123456', await ask('388000111'));
    const answer = await fetch(body.signup_url as string, {
      method: 'POST',
      headers: { 'content-type': 'application/json' },
      body: JSON.stringify({ email: 'phone@example.org', terms_accepted: true, marketing_accepted: false }),
    });
    expect((await answer.json()).user).toMatchObject({
      telephone: '388000111',
      telephone_verified_at: expect.any(String),
    });
  });

  it.each<[string, (ticket: Record<string, string>) => Parameters<typeof enter>]>([
    ['another code', (ticket) => ['905112202', '000000', ticket]],
    ['another number', (ticket) => ['905112203', '123456', ticket]],
    ['more time', (ticket) => ['905112202', '123456', { ...ticket, expires: String(Number(ticket['expires']) + 600) }]],
    ['no ticket', () => ['905112202', '123456', {}]],
  ])('opens nothing with %s', async (_, change) => {
    expect((await enter(...change(await ask('905112202')))).status).toBe(403);
  });

  it('verifies the number to which it was sent', async () => {
    const sent = { calling_code: '82', telephone: '010-1234-5678', type: 'aws' };
    const { body: ticket } = await city.ask('POST', '/telephone-verification-sms', { as: 'customer', body: sent });
    const path = `/telephone/verify/1/123456?${new URLSearchParams(ticket as Record<string, string>).toString()}`;
    expect((await city.ask('GET', path, { as: 'owner' })).status).toBe(403);
    const { body } = await city.ask('GET', path, { as: 'customer' });
    expect(body).toMatchObject({ id: 1, calling_code: '82', telephone: '1012345678' });
  });
});

describe('people are private', () => {
  it.each([
    ['GET', '/users/2/tokens'],
    ['PUT', '/users/2/profile'],
    ['DELETE', '/users/payments/1'],
  ])('%s %s is closed to others', async (method, path) => {
    const { status } = await city.ask(method, path, { as: 'owner', ...(method === 'PUT' && { body: { name: 'x' } }) });
    expect([403, 404]).toContain(status);
  });

  it('and a message is pushed only to members of its room', async () => {
    const heard: string[] = [];
    city.tables.deliver = (device) => void heard.push(device);
    await city.ask('POST', '/devices-with-push-token', { as: 'owner', body: { token: 'phone' } });
    const body = { room_id: 'room', type: 'normal', chat_users: [{ id: 3 }], chat_message: { message: 'hello' } };
    const ring = () => city.ask('POST', '/notifications/chat-message', { as: 'customer', body });
    await ring();
    expect(heard).toEqual([]);
    city.realtime.tree.update('chats/users/room', { 1: { id: 1 }, 3: { id: 3 } });
    await ring();
    expect(heard).toEqual(['phone']);
  });
});

it('no account with an open shop or a running order is deleted, and others keep their records of a deleted one', async () => {
  const own = await openCity('customer2', 'owner');
  const ask = (method: string, path: string, as: string, body?: object) => own.ask(method, path, { as, body });
  const leave = async (as: string) => (await ask('POST', '/expire', as, {})).status;
  const shop = sleeplessShop(own, { limit_price: 0 });
  const { body } = await ask('POST', '/orders/place-order-v2', 'customer2', wish(own.city.products.of(1)[0].id));
  expect([await leave('owner'), await leave('customer2')]).toEqual([422, 422]);
  own.city.shops.of(shop.user_id).forEach((one) => own.city.shops.change(one, { holiday: true }));
  expect(await leave('owner')).toBe(422);

  await ask('PUT', `/orders/${body.order.id}/change-status/6`, 'owner', {});
  expect(await leave('customer2')).toBe(200);
  for (const path of ['/shop-customers?page=1', `/orders/${body.order.id}`, '/orders?page=1']) {
    expect([path, (await ask('GET', path, 'owner')).status]).toEqual([path, 200]);
  }
  expect(await leave('owner')).toBe(200);
  await own.close();
});
