// A phone for the benches, on which somebody has signed in.
import { remember, signIn } from './common.mjs';

export const slowDown = 4;
export const middle = (values) => values.toSorted((a, b) => a - b)[Math.floor(values.length / 2)];

export async function open(window, origin, person, address, shown) {
  const context = await window.newContext({
    viewport: { width: 390, height: 844 },
    hasTouch: true,
    isMobile: true,
    permissions: ['geolocation'],
    geolocation: { latitude: 16.0471, longitude: 108.2425 },
  });
  const page = await context.newPage();
  await page.goto(`${origin}/robots.txt`);
  await signIn(page, origin, person);
  await remember(page, 'tovelo:app_install_timestamp', Date.now());
  await page.goto(`${origin}${address}?locale=en`);
  await page.waitForSelector(shown, { timeout: 60_000 });
  await page.waitForTimeout(2000);
  return page;
}
