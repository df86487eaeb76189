// What one message costs the phone of an owner with 200 open orders:
//   node tools/bench-messages.mjs dist
import { browser, startCity } from './common.mjs';

const { chromium } = await import('@playwright/test');
const slowDown = 4;
const orders = 200;
const messages = 20;

const city = await startCity({ dist: process.argv[2] ?? 'dist' });
const window = await chromium.launch({ executablePath: browser() });
const api = async (path, body, headers = {}) => {
  const answer = await fetch(`${city.origin}${path}`, {
    method: body ? 'POST' : 'GET',
    headers: { 'content-type': 'application/json', ...headers },
    body: body && JSON.stringify(body),
  });
  return answer.json();
};
const { user, token, firebase_token } = await api('/api/login', {
  email: 'owner@tovelo.test',
  password: 'tovelo1234',
});
const { idToken } = await api('/identitytoolkit.googleapis.com/v1/accounts:signInWithCustomToken?key=any', {
  token: firebase_token,
  returnSecureToken: true,
});
const write = (values) =>
  fetch(`${city.origin}/.json?ns=tovelo&auth=${idToken}`, { method: 'PATCH', body: JSON.stringify(values) });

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
await page.goto(`${city.origin}/session/login?locale=en`);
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
await page.goto(`${city.origin}/myinfo`);
await page.waitForTimeout(6000);
const session = await context.newCDPSession(page);
await session.send('Emulation.setCPUThrottlingRate', { rate: slowDown });
await session.send('Performance.enable');
const busy = async () =>
  (await session.send('Performance.getMetrics')).metrics.find(({ name }) => name === 'TaskDuration').value * 1000;

await page.evaluate('window.pauses.length = 0');
const times = [];
for (let n = 0; n < messages; n++) {
  const id = 1000 + ((n * 37) % orders);
  const before = await busy();
  await write({
    [`${copy(id)[1]}/chatActivity`]: said(`Message ${n}`),
    [`chats/activities/${user.id}/room-${id}/last_message`]: `Message ${n}`,
    [`chats/activities/${user.id}/room-${id}/last_updated_at`]: Date.now(),
  });
  await page.waitForTimeout(700);
  times.push((await busy()) - before);
}
const pauses = await page.evaluate('window.pauses');
times.sort((a, b) => a - b);
console.log(JSON.stringify({ work: times[messages / 2], longest: Math.max(0, ...pauses), pauses: pauses.length }));
await window.close();
city.stop();
process.exit();
