// The first tap of a newcomer where the line is bad: from "Noodles" on the home page to its shops.
import { middle } from './bench-phone.mjs';

const line = { offline: false, latency: 400, downloadThroughput: 50_000, uploadThroughput: 50_000 };

async function firstTap(window, origin) {
  const context = await window.newContext({
    viewport: { width: 390, height: 844 },
    hasTouch: true,
    isMobile: true,
    permissions: ['geolocation'],
    geolocation: { latitude: 16.0471, longitude: 108.2425 },
    // A worker's requests would pass the slow line by.
    serviceWorkers: 'block',
  });
  const page = await context.newPage();
  const session = await context.newCDPSession(page);
  await session.send('Network.enable');
  await session.send('Network.emulateNetworkConditions', line);
  await page.goto(`${origin}/?locale=en`, { waitUntil: 'commit' });
  await page.waitForSelector('[data-first-shop]', { timeout: 60_000 });
  // The time that people look before they tap.
  await page.waitForTimeout(1000);
  const time = await page.evaluate(async () => {
    const start = performance.now();
    document.querySelector('a[href="/category-shops?shop_category_id=1"]').click();
    while (!document.querySelector('app-shop-item')?.checkVisibility()) await new Promise(requestAnimationFrame);
    return performance.now() - start;
  });
  await context.close();
  return time;
}

export async function benchSlowLine(window, origin) {
  const times = [];
  for (let i = 0; i < 3; i++) times.push(await firstTap(window, origin));
  return middle(times);
}
