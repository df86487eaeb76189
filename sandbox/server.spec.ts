import { once } from 'node:events';

import { afterAll, beforeAll, expect, it } from 'vitest';
import { WebSocket } from 'ws';

import { openCity, type TestCity } from './testing';

let city: TestCity;
beforeAll(async () => {
  city = await openCity();
});
afterAll(() => city.close());

it('leads phones behind a proxy back to the proxy', async () => {
  const headers = { 'x-forwarded-proto': 'https', 'x-forwarded-host': 'city.test' };
  const { body } = await city.ask('POST', '/elastic-search/autocomplete', { body: {}, headers });
  expect(body.search_url).toMatch(/^https:\/\/city\.test\//);
  const socket = new WebSocket(`${city.origin.replace('http', 'ws')}/.ws?v=5`, { headers });
  const [greeting] = (await once(socket, 'message')) as [Buffer];
  expect(JSON.parse(greeting.toString())).toMatchObject({ d: { d: { h: 'city.test' } } });
});
