// What people feel of a conversation: how soon it is there, how a long one scrolls, how soon the other reads.
import { middle, open, slowDown } from './bench-phone.mjs';

const message = 'app-chat-message-item';
const order = (number) => `/chats/${['room-way', 'room-pot'][number]}/orders/${[48201, 48203][number]}`;

const slowed = async (page) =>
  (await page.context().newCDPSession(page)).send('Emulation.setCPUThrottlingRate', { rate: slowDown });

/** From the tap in the menu until the last messages of the other room stand on the screen. */
async function opening(window, origin) {
  const page = await open(window, origin, 'owner', order(0), message);
  await slowed(page);
  const times = [];
  for (const number of [1, 0, 1, 0]) {
    await page.locator('ion-menu-toggle button').last().click();
    await page.waitForTimeout(1000);
    times.push(
      await page.evaluate(async (address) => {
        const id = address.split('/').at(-1);
        const entry = [...document.querySelectorAll('app-chat-menu li button')].find((one) =>
          one.textContent.includes(`#${id}`),
        );
        const start = performance.now();
        entry.click();
        const isThere = () =>
          location.pathname === address &&
          [...document.querySelectorAll('app-chat-menu-chats:not(.ion-page-hidden)')]
            .at(-1)
            ?.querySelector('app-chat-message-item')
            ?.checkVisibility({ opacityProperty: true });
        while (!isThere()) await new Promise(requestAnimationFrame);
        return performance.now() - start;
      }, order(number)),
    );
    await page.waitForTimeout(1500);
  }
  await page.context().close();
  // The first visit to the second room; all others have been seen.
  return { first: times[0], again: middle(times.slice(1)) };
}

/** Reads a conversation from its end to its first message. */
async function reading(window, origin) {
  const page = await open(window, origin, 'customer', order(0), message);
  const session = await page.context().newCDPSession(page);
  const heap = async () => {
    await session.send('HeapProfiler.collectGarbage');
    return (await session.send('Runtime.getHeapUsage')).usedSize;
  };
  const before = await heap();
  await slowed(page);
  const seen = await page.evaluate(async () => {
    const scroller = document.querySelector('app-message-list .scroller');
    const frames = [];
    let most = 0;
    let last = await new Promise(requestAnimationFrame);
    let still = 0;
    for (let top = 0; still < 60;) {
      scroller.scrollTop -= 300;
      const now = await new Promise(requestAnimationFrame);
      frames.push(now - last);
      last = now;
      most = Math.max(most, document.querySelectorAll('app-chat-message-item').length);
      still = scroller.scrollTop === top ? still + 1 : 0;
      top = scroller.scrollTop;
    }
    const first = document.querySelector('app-chat-message-item').textContent;
    frames.sort((a, b) => a - b);
    return { slow: frames[Math.floor(frames.length * 0.99)], most, first };
  });
  const grown = (await heap()) - before;
  await page.context().close();
  return { ...seen, grown };
}

/** From the key that sends until the words stand in the other window. */
async function talking(window, origin) {
  const [writer, reader] = await Promise.all([
    open(window, origin, 'customer', order(0), message),
    open(window, origin, 'owner', order(0), message),
  ]);
  await reader.evaluate(() => {
    window.arrived = {};
    new MutationObserver(() => {
      const words = [...document.querySelectorAll('app-chat-message-item')].at(-1)?.textContent;
      const [said] = /bench-\d+\./.exec(words) ?? [];
      if (said) window.arrived[said] ??= Date.now();
    }).observe(document.querySelector('app-message-list'), { childList: true, subtree: true, characterData: true });
  });
  const sent = {};
  for (let i = 0; i < 30; i++) {
    sent[`bench-${i}.`] = await writer.evaluate((words) => {
      const field = document.querySelector('.editor textarea');
      field.value = words;
      field.dispatchEvent(new Event('input'));
      const now = Date.now();
      field.dispatchEvent(new KeyboardEvent('keydown', { key: 'Enter' }));
      return now;
    }, `bench-${i}.`);
    await writer.waitForTimeout(150);
  }
  await reader.waitForTimeout(1000);
  const arrived = await reader.evaluate(() => window.arrived);
  await Promise.all([writer, reader].map((page) => page.context().close()));
  const delays = Object.entries(sent).map(([words, time]) => (arrived[words] ?? Infinity) - time);
  return middle(delays);
}

export async function benchRooms(window, origin) {
  const play = (scene) => fetch(`${origin}/sandbox/scene/${scene}`, { method: 'POST' });
  await play('lunchtime');
  const there = await opening(window, origin);
  const heard = await talking(window, origin);
  await play('talkative');
  const read = await reading(window, origin);
  return { there, heard, read };
}
