/*
 * Starts a real server over a small made-up build and asks it for pages, scripts and paths that
 * lead out of the build's folder. It checks status, text and caching, then compression and the
 * answer to a known etag.
 */
import { mkdtempSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import path from 'node:path';
import { afterAll, beforeAll, expect, it } from 'vitest';

import { startCity, type RunningCity } from './server';

const outside = mkdtempSync(path.join(tmpdir(), 'tovelo-'));
/**
 * The build lies inside the outer folder, so ../secret.txt names a file that exists. A 404 for it
 * then comes from the path check.
 */
const dist = mkdtempSync(path.join(outside, 'dist-'));
let city: RunningCity;

beforeAll(async () => {
  writeFileSync(path.join(outside, 'secret.txt'), 'secret');
  writeFileSync(path.join(dist, 'index.html'), '<app>');
  for (const name of ['main-6TBO7YXD.js', 'chunk-2Z_7ziFP.js', 'ngsw-worker.js', 'combined-sw.js']) {
    // This makes 3000 bytes of repeated text, which must pack to fewer than 100.
    writeFileSync(path.join(dist, name), 'let a;'.repeat(500));
  }
  city = await startCity({ port: 0, dist });
});
afterAll(async () => {
  await city.close();
  // This removes the build too, as it lies inside.
  rmSync(outside, { recursive: true });
});

const lasting = 'public, max-age=31536000, immutable';

// The slashes in the last two paths are written %2f because fetch would resolve a plain ../ before
// sending it.
it.each([
  ['/', 200, '<app>', 'no-cache'],
  ['/shops/1?tab=menu', 200, '<app>', 'no-cache'],
  ['/main-6TBO7YXD.js', 200, 'let a;', lasting],
  ['/chunk-2Z_7ziFP.js', 200, 'let a;', lasting],
  ['/ngsw-worker.js', 200, 'let a;', 'no-cache'],
  ['/combined-sw.js', 200, 'let a;', 'no-cache'],
  ['/chunk-GONE1234.js', 404, 'Not found.', null],
  ['/..%2fsecret.txt', 404, 'Not found.', null],
  ['/x/..%2f..%2fsecret.txt', 404, 'Not found.', null],
])('%s: %i', async (url, status, text, caching) => {
  const answer = await fetch(city.origin + url);
  expect(await answer.text()).toContain(text);
  expect([answer.status, answer.headers.get('cache-control')]).toEqual([status, caching]);
});

it('compresses scripts, and doesn’t send again what a browser has', async () => {
  const url = `${city.origin}/main-6TBO7YXD.js`;
  // A HEAD request shows the packed length without a body that fetch would unpack.
  const sent = await fetch(url, { method: 'HEAD', headers: { 'accept-encoding': 'br' } });
  expect(sent.headers.get('content-encoding')).toBe('br');
  expect(Number(sent.headers.get('content-length'))).toBeLessThan(100);
  const again = await fetch(url, { headers: { 'if-none-match': sent.headers.get('etag') ?? '' } });
  expect(again.status).toBe(304);
});
