// How long one message stops the phone of an owner with 200 open orders:
//   node tools/bench-messages.mjs http://localhost:8100
import { chromium } from '@playwright/test';

import { browser } from './common.mjs';

const origin = process.argv[2] ?? `http://localhost:${process.env.PORT ?? 8100}`;
const slowDown = 4;
const orders = 200;
const messages = 20;

const window = await chromium.launch({ executablePath: browser() });
const api = async (path, body, headers = {}) => {
  const answer = await fetch(`${origin}${path}`, {
    method: body ? 'POST' : 'GET',
    headers: { 'content-type': 'application/json', ...headers },
    body: body && JSON.stringify(body),
  });
  return answer.json();
};
const signIn = (name) => api('/api/login', { email: `${name}@tovelo.test`, password: 'tovelo1234' });
const { user, token } = await signIn('owner');
const { firebase_token } = await signIn('manager');
const { idToken } = await api('/identitytoolkit.googleapis.com/v1/accounts:signInWithCustomToken?key=any', {
  token: firebase_token,
  returnSecureToken: true,
});
const write = (values) =>
  fetch(`${origin}/.json?ns=tovelo&auth=${idToken}`, { method: 'PATCH', body: JSON.stringify(values) });

const shops = await api('/api/myshop-ids', undefined, { authorization: `Bearer ${token}` });
const items = [1, 2, 3].map((qty) => ({ qty, product: { name: 'Bún chả', description: 'Grilled pork. '.repeat(70) } }));
const said = (text) => ({ last_message: text, last_updated_at: Date.now(), no_seen_count: 1 });
const copy = (id) => {
  const shop = shops[id % Math.min(4, shops.length)];
  return [shop, `transaction/order_shops/${shop}/${id}`];
};
const open = {};
for (let id = 1000; id < 1000 + orders; id++) {
  const [shop_id, path] = copy(id);
  const owner = { id: user.id, name: user.name };
  open[path] = {
    ...{ id, shop_id, items, status: 2, room_id: `room-${id}`, user_id: 1, timestamp: Date.now() - 7200_000 },
    ship: { address: '24 An Thượng 4', buyer: { id: 1, name: 'Mina Park' } },
    shop: { id: shop_id, name: 'Bún', description: 'Noodles. '.repeat(100), user_id: user.id, owner },
    chatActivity: said('Hi'),
  };
  open[`chats/activities/${user.id}/room-${id}`] = { ...said('Hi'), room_type: 'orders', to_users: [owner] };
}
await write(open);

const context = await window.newContext({ viewport: { width: 390, height: 844 }, hasTouch: true, isMobile: true });
const page = await context.newPage();
await page.addInitScript(() => {
  window.pauses = [];
  new PerformanceObserver((list) => window.pauses.push(...list.getEntries().map((one) => one.duration))).observe({
    entryTypes: ['longtask'],
  });
});
await page.goto(`${origin}/session/login?locale=en`);
await page.evaluate(
  ([user, token]) =>
    new Promise((resolve) => {
      const request = indexedDB.open('tovelo', 1);
      request.onupgradeneeded = () => request.result.createObjectStore('values');
      request.onsuccess = () => {
        const change = request.result.transaction('values', 'readwrite');
        change.objectStore('values').put(user, 'tovelo:current_user');
        change.objectStore('values').put(token, 'tovelo:token');
        change.objectStore('values').put(Date.now(), 'tovelo:app_install_timestamp');
        change.oncomplete = resolve;
      };
    }),
  [user, token],
);
await page.goto(`${origin}/myinfo`);
await page.waitForTimeout(6000);
const session = await context.newCDPSession(page);
await session.send('Emulation.setCPUThrottlingRate', { rate: slowDown });
// First lets the app finish what it still does after its start.
await page.waitForTimeout(5000);

const longest = [];
for (let n = 0; n < messages; n++) {
  const id = 1000 + ((n * 37) % orders);
  await page.evaluate('window.pauses.length = 0');
  await write({
    [`${copy(id)[1]}/chatActivity`]: said(`Message ${n}`),
    [`chats/activities/${user.id}/room-${id}/last_message`]: `Message ${n}`,
    [`chats/activities/${user.id}/room-${id}/last_updated_at`]: Date.now(),
  });
  await page.waitForTimeout(700);
  longest.push(await page.evaluate('Math.max(0, ...window.pauses)'));
}
longest.sort((a, b) => a - b);
console.log(JSON.stringify({ median: longest[messages / 2], longest: longest.at(-1) }));
await window.close();
process.exit();
