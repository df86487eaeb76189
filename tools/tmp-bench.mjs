// npm run bench: the figures that people feel. Size and time of the first screen on a simulated phone,
// and how long a realtime write takes to reach a second client.
import { spawnSync } from 'node:child_process';
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import path from 'node:path';

import { benchFeed } from './bench-feed.mjs';
import { benchHome } from './bench-home.mjs';
import { benchOrders } from './bench-orders.mjs';
import { middle, slowDown } from './bench-phone.mjs';
import { benchRooms } from './bench-rooms.mjs';
import { browser, built, installed, root, startCity } from './common.mjs';

installed();
const { chromium } = await import('@playwright/test');
const city = await startCity({ dist: process.env.DIST });

// A middling phone on a fast 4G line.
const phone = { latency: 40, downloadThroughput: (9 * 1024 * 1024) / 8, uploadThroughput: (3 * 1024 * 1024) / 8 };
const firstShop = process.env.FIRST ?? '[data-first-shop]';

async function visit(context) {
  const page = await context.newPage();
  const session = await context.newCDPSession(page);
  await session.send('Network.enable');
  await session.send('Network.emulateNetworkConditions', { offline: false, ...phone });
  await session.send('Emulation.setCPUThrottlingRate', { rate: slowDown });
  const kinds = new Map();
  const loaded = [];
  let start;
  session.on('Network.requestWillBeSent', ({ timestamp }) => (start ??= timestamp));
  session.on('Network.responseReceived', ({ requestId, type }) => kinds.set(requestId, type));
  session.on('Network.loadingFinished', (end) => loaded.push(end));
  await page.addInitScript((firstShop) => {
    const look = () => {
      if (document.querySelector(firstShop)?.checkVisibility()) window.firstShopAt = performance.now();
      else requestAnimationFrame(look);
    };
    requestAnimationFrame(look);
  }, firstShop);
  await page.goto(city.origin, { waitUntil: 'commit' });
  // Asked seldom, and by a number only: looking for the shop from out here would take the phone's time.
  const shown = await page.waitForFunction('window.firstShopAt', undefined, { polling: 250, timeout: 30_000 });
  const time = await shown.jsonValue();
  const bytes = loaded
    .filter(({ requestId, timestamp }) => kinds.get(requestId) !== 'Image' && (timestamp - start) * 1000 < time)
    .reduce((sum, { encodedDataLength }) => sum + encodedDataLength, 0);
  // What the app and the browser do when they have time must not fall into the next visit.
  await page.waitForTimeout(3000);
  await page.close();
  return { time, bytes };
}

const cold = [];
const warm = [];
for (let i = 0; i < 5; i++) {
  // A profile on the disk, as on a phone: only there does the browser keep the code that it has compiled.
  const profile = mkdtempSync(path.join(tmpdir(), 'tovelo-bench-'));
  const context = await chromium.launchPersistentContext(profile, {
    executablePath: browser(),
    viewport: { width: 390, height: 844 },
    hasTouch: true,
    isMobile: true,
  });
  cold.push(await visit(context));
  await visit(context);
  warm.push(await visit(context));
  await context.close();
  rmSync(profile, { recursive: true, force: true });
}

const line = (name, value) => console.log(`${name.padEnd(50)} ${value}`);
line('first download, without pictures', `${Math.round(middle(cold.map((x) => x.bytes)) / 1000)} kB`);
line('first shop on a phone, cold', `${(middle(cold.map((x) => x.time)) / 1000).toFixed(2)} s`);
line('first shop on a phone, warm', `${(middle(warm.map((x) => x.time)) / 1000).toFixed(2)} s`);

city.stop();
