// npm run look -- /shops/1 --as customer --lang th
// Saves a picture of a screen as a person sees it, under look/.
import { mkdirSync } from 'node:fs';
import path from 'node:path';
import { parseArgs } from 'node:util';

import { browser, built, giveUp, installed, remember, root, signIn, startCity, thereIsNo } from './common.mjs';

const usage =
  'npm run look -- /path [--as customer] [--lang th] [--mode ios] [--size 390x844] [--scene slow] [--tap "Text"] [--scroll 900] [--full] [--large]';

const options = {
  as: { type: 'string' }, // customer, owner, worker, agency, manager …
  lang: { type: 'string', default: 'en' },
  size: { type: 'string', default: '390x844' },
  mode: { type: 'string', default: 'md' }, // md is the Android look, ios the other
  scene: { type: 'string' },
  tap: { type: 'string', multiple: true }, // texts or selectors to tap before the picture
  scroll: { type: 'string' }, // pixels to scroll the page down
  large: { type: 'boolean' }, // the large-text theme
  full: { type: 'boolean' }, // the whole page instead of the screen
  wait: { type: 'string', default: '600' }, // milliseconds to settle
  origin: { type: 'string' }, // a sandbox that runs already
  out: { type: 'string' },
  help: { type: 'boolean' },
};

function asked() {
  try {
    return parseArgs({ allowPositionals: true, options });
  } catch ({ message }) {
    return giveUp(`${message.split('. ')[0]}\n${usage}`);
  }
}

const { values, positionals } = asked();
if (values.help) {
  console.log(usage);
  process.exit();
}
if (!positionals.length || !/^\d+x\d+$/.test(values.size)) giveUp(usage);

installed();
const { chromium } = await import('@playwright/test');
const { tsImport } = await import('tsx/esm/api');
if (values.as) {
  const { people } = await tsImport('../sandbox/city/people.ts', import.meta.url);
  const names = people(new Date()).map(({ email }) => email.split('@')[0]);
  const isNeighbour = (name) => name.startsWith('neighbour');
  if (!names.includes(values.as))
    thereIsNo(
      'person',
      values.as,
      names.filter((name) => !isNeighbour(name)),
    );
}
if (values.scene) {
  const { sceneOf, scenes } = await tsImport('../sandbox/scenes.ts', import.meta.url);
  if (!sceneOf(values.scene)) thereIsNo('scene', values.scene, Object.keys(scenes));
}

const [where] = positionals;
const gallery = where.startsWith('/gallery');
const city = values.origin
  ? { origin: values.origin, stop: () => {} }
  : await startCity({ dist: built(gallery ? 'gallery' : 'production') });
const window = await chromium.launch({ executablePath: browser() });
const [width, height] = values.size.split('x').map(Number);
const context = await window.newContext({
  viewport: { width, height },
  deviceScaleFactor: 2,
  hasTouch: width < 800,
  locale: values.lang,
  timezoneId: 'Asia/Ho_Chi_Minh',
  permissions: ['geolocation'],
  geolocation: { latitude: 16.0471, longitude: 108.2425 },
});
const page = await context.newPage();
await page.goto(`${city.origin}/robots.txt`);
if (values.large) await remember(page, 'tovelo:font_theme', 'large');
await remember(page, 'tovelo:app_install_timestamp', Date.now());
if (values.as) await signIn(page, city.origin, values.as);
if (values.scene) await fetch(`${city.origin}/sandbox/scene/${values.scene}`, { method: 'POST' });

// Only from here on: browsers complain that the text file before has no icon.
page.on('console', (message) => message.type() === 'error' && console.log('console:', message.text()));
page.on('pageerror', (error) => console.log('page:', error.message));

const address = new URL(where, city.origin);
address.searchParams.set('locale', values.lang);
address.searchParams.set('ionic:mode', values.mode);
await page.goto(address.href);
await page.waitForLoadState('networkidle', { timeout: 5000 }).catch(() => {});
for (const target of values.tap ?? []) {
  const byText = page.getByText(target, { exact: true }).first();
  const found = (await byText.count()) ? byText : page.locator(target).first();
  await found.click({ timeout: 5000 }).catch(() => giveUp(`Nothing to tap is called "${target}" on ${page.url()}`));
  await page.waitForTimeout(500);
}
if (values.scroll) {
  await page.mouse.move(width / 2, height / 2);
  await page.mouse.wheel(0, Number(values.scroll));
}
await page.waitForTimeout(Number(values.wait));

const words = (text) => text.replace(/[^\p{L}\p{M}\p{N}]+/gu, '-').replace(/^-|-$/g, '');
const { as, lang, mode, scene, size, tap = [], scroll, large, full } = values;
// Whatever makes another picture is part of its name.
const name = [words(where) || 'home', as, lang, mode, scene, size !== options.size.default && size, ...tap.map(words)]
  .concat(scroll && `scroll-${scroll}`, large && 'large', full && 'full')
  .filter(Boolean)
  .join('_');
const file = values.out ?? path.join(root, 'look', `${name}.png`);
mkdirSync(path.dirname(file), { recursive: true });
await page.screenshot({ path: file, fullPage: values.full });
console.log(file);
await window.close();
city.stop();
