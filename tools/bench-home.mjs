// How soon owners see how their shops stand, on the first visit to their home.
import { middle, open, slowDown } from './bench-phone.mjs';

async function visit(window, origin) {
  const page = await open(window, origin, 'owner', '/myinfo', 'a[href="/ceo-home"]');
  const session = await page.context().newCDPSession(page);
  await session.send('Emulation.setCPUThrottlingRate', { rate: slowDown });
  const seen = await page.evaluate(async () => {
    const until = async (shown) => {
      const start = performance.now();
      while (!document.querySelector(shown)?.checkVisibility()) await new Promise(requestAnimationFrame);
      return performance.now() - start;
    };
    document.querySelector('a[href="/ceo-home"]').click();
    const shops = await until('app-my-store strong');
    document.querySelector('app-home-statistics').scrollIntoView();
    return { shops, figures: await until('app-sales-chart strong') };
  });
  await page.context().close();
  return seen;
}

export async function benchHome(window, origin) {
  const seen = [];
  for (let i = 0; i < 3; i++) seen.push(await visit(window, origin));
  return { shops: middle(seen.map((x) => x.shops)), figures: middle(seen.map((x) => x.figures)) };
}
