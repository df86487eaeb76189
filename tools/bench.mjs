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
import { benchSlowLine } from './bench-slow-line.mjs';
import { browser, built, installed, root, startCity } from './common.mjs';

installed();
const { chromium } = await import('@playwright/test');
const city = await startCity({ dist: built() });

const line = (name, value) => console.log(`${name.padEnd(50)} ${value}`);
/** Goes to stderr, so that "npm run bench > figures" writes the figures alone. */
const now = (what) => console.error(`… ${what}`);
now('all of it takes nine minutes');

// A middling phone on a fast 4G line.
const phone = { latency: 40, downloadThroughput: (9 * 1024 * 1024) / 8, uploadThroughput: (3 * 1024 * 1024) / 8 };
const firstShop = '[data-first-shop]';

/** Where most people come by a link, and what they came for. */
const linked = {
  'a shop by its link, cold': ['/shops/1', 'app-product-cart-item, app-product-category-item'],
  'a dish by its link, cold': ['/products/1000/shop/1', 'app-product-profile'],
  'shops of a category, a newcomer is located first': ['/category-shops?shop_category_id=1', 'app-shop-item'],
  'the feed, a newcomer is located first': ['/post', 'app-product-video-row-item'],
};

async function visit(context, address = '/', firstRow = firstShop) {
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
  }, firstRow);
  await page.goto(`${city.origin}${address}`, { waitUntil: 'commit' });
  // Asks seldom, and only for a number, as each look costs the phone time.
  const shown = await page.waitForFunction('window.firstShopAt', undefined, { polling: 250, timeout: 30_000 });
  const time = await shown.jsonValue();
  const bytes = loaded
    .filter(({ requestId, timestamp }) => kinds.get(requestId) !== 'Image' && (timestamp - start) * 1000 < time)
    .reduce((sum, { encodedDataLength }) => sum + encodedDataLength, 0);
  // Waits for what the app and the browser do in the background, which must not fall into the next visit.
  await page.waitForTimeout(3000);
  await page.close();
  return { time, bytes };
}

/** A profile on the disk, as on a phone: only there does the browser keep the code that it has compiled. */
async function newcomer(work) {
  const profile = mkdtempSync(path.join(tmpdir(), 'tovelo-bench-'));
  const context = await chromium.launchPersistentContext(profile, {
    executablePath: browser(),
    viewport: { width: 390, height: 844 },
    hasTouch: true,
    isMobile: true,
    permissions: ['geolocation'],
    geolocation: { latitude: 16.0471, longitude: 108.2425 },
  });
  await work(context);
  await context.close();
  rmSync(profile, { recursive: true, force: true });
}

const cold = [];
const warm = [];
const links = Object.entries(linked).map(([name, place]) => ({ name, place, times: [] }));
for (let i = 0; i < 5; i++) {
  now(`first visits on a new phone, ${i + 1} of 5`);
  await newcomer(async (context) => {
    cold.push(await visit(context));
    await visit(context);
    warm.push(await visit(context));
  });
  for (const { place, times } of links) {
    await newcomer(async (context) => times.push((await visit(context, ...place)).time));
  }
}

line('first download, without pictures', `${Math.round(middle(cold.map((x) => x.bytes)) / 1000)} kB`);
line('first shop on a phone, cold', `${(middle(cold.map((x) => x.time)) / 1000).toFixed(2)} s`);
line('first shop on a phone, warm', `${(middle(warm.map((x) => x.time)) / 1000).toFixed(2)} s`);
for (const { name, times } of links) line(name, `${(middle(times) / 1000).toFixed(2)} s`);

const window = await chromium.launch({ executablePath: browser() });
now('a slow line');
line(
  'shops after the first tap, 400 ms and 50 kB/s',
  `${((await benchSlowLine(window, city.origin)) / 1000).toFixed(2)} s`,
);

/** A page on a phone that has been here before, its processor slowed. */
async function phonePage(address, shown) {
  const context = await window.newContext({
    viewport: { width: 390, height: 844 },
    hasTouch: true,
    isMobile: true,
    permissions: ['geolocation'],
    geolocation: { latitude: 16.0471, longitude: 108.2425 },
  });
  const page = await context.newPage();
  await page.goto(`${city.origin}/?locale=en`);
  // The day's first visit is asked about installing the app.
  await page.locator('ion-alert button').first().click();
  await page.goto(`${city.origin}${address}`);
  await page.waitForSelector(shown, { state: 'visible' });
  await page.waitForTimeout(2000);
  const session = await context.newCDPSession(page);
  await session.send('Emulation.setCPUThrottlingRate', { rate: slowDown });
  return { context, page, session };
}

/** Scrolls a long list from top to bottom: its longest frame, and the most rows there ever are. */
async function scroll(address, row) {
  const { context, page } = await phonePage(address, row);
  const seen = await page.evaluate(async (row) => {
    const contents = [...document.querySelectorAll('ion-content')];
    const scroller = await contents.find((one) => one.querySelector(row)).getScrollElement();
    const frames = [];
    let rows = 0;
    let last = await new Promise(requestAnimationFrame);
    for (let i = 0; i < 300; i++) {
      scroller.scrollTop += 120;
      const now = await new Promise(requestAnimationFrame);
      frames.push(now - last);
      last = now;
      rows = Math.max(rows, document.querySelectorAll(row).length);
    }
    return { longest: Math.max(...frames), rows };
  }, row);
  await context.close();
  return seen;
}

/** Drags the map about with a finger, over parts that it hasn't drawn yet: its longest frame. */
async function pan() {
  const { context, page, session } = await phonePage('/delivery-location/delivery', '.leaflet-tile-loaded');
  const touch = (type, ...touchPoints) => session.send('Input.dispatchTouchEvent', { type, touchPoints });
  await page.evaluate(() => {
    window.times = [];
    const note = (last) => requestAnimationFrame((now) => (window.times.push(now - last), note(now)));
    requestAnimationFrame(note);
  });
  for (let swipe = 0; swipe < 8; swipe++) {
    await touch('touchStart', { x: 330, y: 300 });
    for (let x = 330; x > 60; x -= 9) await touch('touchMove', { x, y: 300 + (swipe % 2 ? x - 330 : 330 - x) / 2 });
    await touch('touchEnd');
    await page.waitForTimeout(300);
  }
  const longest = await page.evaluate(() => Math.max(...window.times));
  await context.close();
  return longest;
}
await fetch(`${city.origin}/sandbox/scene/thousand`, { method: 'POST' });
/** The middle of three times: a busy machine has a slow frame of its own now and then. */
async function scrolls(address, row) {
  const seen = [];
  for (let i = 0; i < 3; i++) seen.push(await scroll(address, row));
  return { longest: middle(seen.map((x) => x.longest)), rows: Math.max(...seen.map((x) => x.rows)) };
}
now('long lists, the feed and the map');
const shops = await scrolls('/category-shops?shop_category_id=1', 'app-shop-item');
line('1,000 shops: longest frame, most rows', `${Math.round(shops.longest)} ms, ${shops.rows}`);
const dishes = await scrolls('/shops/35', 'app-product-cart-item');
line('600 dishes: longest frame, most rows', `${Math.round(dishes.longest)} ms, ${dishes.rows}`);
const feed = await benchFeed(window, city.origin);
line('500 entries of the feed: longest frame, most rows', `${Math.round(feed.longest)} ms, ${feed.rows}`);
line('500 entries of the feed: more memory', `${(feed.grown / 1e6).toFixed(1)} MB`);
line('panning the map: longest frame', `${Math.round(middle([await pan(), await pan(), await pan()]))} ms`);

now('rooms');
const { there, heard, read } = await benchRooms(window, city.origin);
line('a room after the tap, first visit', `${Math.round(there.first)} ms`);
line('a room after the tap, seen before', `${Math.round(there.again)} ms`);
line('5,000 messages read: 99 % of frames, most drawn', `${Math.round(read.slow)} ms, ${read.most}`);
line('5,000 messages read: more memory', `${(read.grown / 1e6).toFixed(1)} MB`);
line('a message in the other window, median', `${Math.round(heard)} ms`);

now('orders, and the home of their shop');
const home = await benchHome(window, city.origin);
line("an owner's home after the tap", `${Math.round(home.shops)} ms`);
line("the day's figures after scrolling to them", `${Math.round(home.figures)} ms`);

const orders = await benchOrders(window, city.origin);
line("a shop's step on the customer's phone, median", `${Math.round(orders.step)} ms`);
line('200 open orders after the tap', `${Math.round(orders.list)} ms`);
line('cards drawn by one new order', orders.drawn);
await window.close();

/** The figures that a script of its own prints as its last line. */
function figures(script) {
  const { stdout, stderr } = spawnSync('node', [`tools/${script}`, city.origin], { cwd: root, encoding: 'utf8' });
  try {
    return JSON.parse(stdout.trim().split('\n').at(-1));
  } catch {
    console.error(stdout, stderr);
    process.exitCode = 1;
    return {};
  }
}
const ms = (value, digits = 0) => `${value?.toFixed(digits)} ms`;

now('the live database');
const { median, p99, lists } = figures('bench-realtime.mjs');
line('realtime write to a second client, median', ms(median, 1));
line('realtime write to a second client, 99 %', ms(p99, 1));
line('sign-in until 200 orders are there', ms(lists));
// The browser tells only of pauses from 50 ms on.
line('200 orders: pause by one message', ms(figures('bench-messages.mjs').median));
city.stop();
