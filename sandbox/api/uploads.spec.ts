import { request } from 'node:http';
import { afterAll, beforeAll, expect, it } from 'vitest';

import { openCity, type Answer, type TestCity } from '../testing';

const dot = 'iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNk+M9QDwADhgGAWjR9awAAAABJRU5ErkJggg==';
const png = new Uint8Array(Buffer.from(dot, 'base64'));
const large = new Uint8Array(10 * 1024 * 1024 + 200_000);
large.set(png);

let city: TestCity;
beforeAll(async () => {
  city = await openCity('customer');
});
afterAll(() => city.close());

const upload = (content: BlobPart, as = 'customer', path = '/app-image-upload'): Promise<Answer> => {
  const body = new FormData();
  body.append('class', 'chat-image');
  body.append('file', new Blob([content], { type: 'image/png' }), 'picture.png');
  return city.ask('POST', path, { as, body });
};

/** A form whose file has begun and doesn't end. */
const begun = `--b\r\ncontent-disposition: form-data; name="file"; filename="x.png"\r\n\r\n`;
const form = { 'content-type': 'multipart/form-data; boundary=b' };

it('keeps a picture and shows it again', async () => {
  const { body } = await upload(png);
  expect(body).toEqual({ path: expect.stringMatching(/^\/uploads\/\w+\.png$/), full_url: body.path });
  const shown = await fetch(city.origin + body.path);
  expect(shown.headers.get('content-type')).toBe('image/png');
  expect(new Uint8Array(await shown.arrayBuffer())).toEqual(png);
  expect((await upload(png, 'customer', '/image-upload')).body).toBe(body.full_url);
});

it.each<[string, () => Promise<Answer>, number]>([
  ['a page that calls itself a picture', () => upload('<script>alert(1)</script>'), 422],
  ['an empty file', () => upload(''), 422],
  ['more than 10 MB', () => upload(large), 422],
  ['a form without a file', () => city.ask('POST', '/image-upload', { as: 'customer', body: new FormData() }), 422],
  [
    'half a form',
    () => city.ask('POST', '/image-upload', { as: 'customer', body: `${begun}\x89PNG`, headers: form }),
    422,
  ],
  ['no form', () => city.ask('POST', '/image-upload', { as: 'customer', body: {} }), 422],
  ['a stranger', () => upload(png, ''), 401],
])('refuses %s', async (_, ask, status) => {
  const before = city.tables.uploads.size;
  const answer = await ask();
  expect([answer.status, typeof answer.body.message]).toEqual([status, 'string']);
  expect(city.tables.uploads.size).toBe(before);
});

it('survives a line that breaks off', async () => {
  const before = city.tables.uploads.size;
  const authorization = `Bearer ${city.tables.sessions.signIn(1)}`;
  const headers = { ...form, authorization, 'content-length': '9999' };
  const sending = request(`${city.origin}/api/image-upload`, { method: 'POST', headers });
  await new Promise((resolve) => {
    sending.on('error', resolve);
    sending.write(begun);
    sending.write(Buffer.concat([png, Buffer.from('half')]), () => setTimeout(() => sending.destroy(), 50));
    sending.on('close', resolve);
  });
  expect((await city.ask('GET', '/me', { as: 'customer' })).status).toBe(200);
  expect(city.tables.uploads.size).toBe(before);
});
