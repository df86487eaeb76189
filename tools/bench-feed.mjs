// What somebody feels who only looks around: the feed through 500 dishes and films.
import { middle, open, slowDown } from './bench-phone.mjs';

const row = 'app-product-video-row-item';

/** Scrolls on until so many more dishes and films have passed. */
const scroll = (page, entries) =>
  page.evaluate(
    async ([row, entries]) => {
      const contents = [...document.querySelectorAll('ion-content')];
      const scroller = await contents.find((one) => one.querySelector(row)).getScrollElement();
      const seen = new Set();
      const frames = [];
      let rows = 0;
      let last = await new Promise(requestAnimationFrame);
      for (const end = Date.now() + 120_000; seen.size < entries && Date.now() < end;) {
        scroller.scrollTop += 60;
        const now = await new Promise(requestAnimationFrame);
        frames.push(now - last);
        last = now;
        const shown = document.querySelectorAll(row);
        rows = Math.max(rows, shown.length);
        for (const one of shown) for (const link of one.querySelectorAll('a')) seen.add(link.href + link.ariaLabel);
      }
      return { longest: Math.max(...frames), rows, passed: seen.size };
    },
    [row, entries],
  );

async function once(window, origin) {
  const page = await open(window, origin, 'customer', '/post', row);
  const session = await page.context().newCDPSession(page);
  const heap = async () => {
    await page.waitForTimeout(1000);
    await session.send('HeapProfiler.collectGarbage');
    return (await session.send('Runtime.getHeapUsage')).usedSize;
  };
  await session.send('Emulation.setCPUThrottlingRate', { rate: slowDown });
  const first = await scroll(page, 100);
  const before = await heap();
  const rest = await scroll(page, 400);
  const grown = (await heap()) - before;
  await page.context().close();
  if (first.passed + rest.passed < 500) throw new Error(`The feed ended after ${first.passed + rest.passed}.`);
  return { longest: Math.max(first.longest, rest.longest), rows: Math.max(first.rows, rest.rows), grown };
}

export async function benchFeed(window, origin) {
  const seen = [];
  for (let i = 0; i < 3; i++) seen.push(await once(window, origin));
  return {
    longest: middle(seen.map((one) => one.longest)),
    rows: Math.max(...seen.map((one) => one.rows)),
    grown: middle(seen.map((one) => one.grown)),
  };
}
