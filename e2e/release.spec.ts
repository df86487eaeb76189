import { type Page, expect, test } from '@playwright/test';
import { createHash } from 'node:crypto';
import { cp, mkdtemp, readFile, readdir, rename, rm, writeFile } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import path from 'node:path';

import { startCity } from '../sandbox/server';
import { remember, saveData, store } from './city';
import { android } from './phone';

interface Worker {
  hashTable: Record<string, string>;
}

/** The names of built files end in a hash; here each gets another one. */
const renamed = (text: string) =>
  text.replace(/\b(main|chunk)-([\w-]{8})\.js/g, (_, kind, hash) => `${kind}-${[...hash].reverse().join('')}.js`);

/** The policy allows inline scripts by the hash of their text, which changes here. */
const withoutPolicy = (html: string) => html.replace(/<meta http-equiv="Content-Security-Policy"[^>]*>/, '');

/** Makes the folder's build the next release: the same app, all its code under new names. */
async function release(folder: string): Promise<void> {
  for (const name of await readdir(folder)) {
    if (/\.(js|html|json)\.br$/.test(name)) await rm(path.join(folder, name));
    if (!/\.(js|html|json)$/.test(name)) continue;
    const file = path.join(folder, name);
    await writeFile(file, withoutPolicy(renamed(await readFile(file, 'utf8'))));
    await rename(file, path.join(folder, renamed(name)));
  }
  const list = path.join(folder, 'ngsw.json');
  const worker = JSON.parse(await readFile(list, 'utf8')) as Worker;
  for (const url of Object.keys(worker.hashTable).filter((url) => /^\/[^/]+\.(js|html)$/.test(url)))
    worker.hashTable[url] = createHash('sha1')
      .update(await readFile(path.join(folder, url)))
      .digest('hex');
  await writeFile(list, JSON.stringify(worker));
}

const codeOf = (page: Page) => page.locator('script[src^="main-"]').getAttribute('src');

test.describe('a new release takes the place of the one before', () => {
  let folder: string;
  let city: Awaited<ReturnType<typeof startCity>>;

  test.beforeEach(async () => {
    folder = await mkdtemp(path.join(tmpdir(), 'tovelo-release-'));
    await cp(process.env['DIST'] ?? 'dist-city', folder, { recursive: true });
    city = await startCity({ port: 0, dist: folder });
  });
  test.afterEach(async () => {
    await city.close();
    await rm(folder, { recursive: true });
  });

  test('while a page is open: the first tap that needs its code brings the new one', async ({ browser }) => {
    const context = await browser.newContext({ userAgent: android, baseURL: city.origin, serviceWorkers: 'block' });
    // Keeps away the question whether to install the app.
    await remember(context, { 'tovelo:app_install_timestamp': Date.now() });
    // Or the app finds out by itself, while it fetches pages for later.
    await context.addInitScript(saveData);
    const page = await context.newPage();
    await page.goto('/shops/1');
    const dish = page.locator('app-product-cart-item').first();
    await expect(dish).toBeVisible();
    const name = (await dish.locator('strong').first().textContent())!.trim();
    const before = await codeOf(page);
    await release(folder);
    await dish.click();
    await expect.poll(() => codeOf(page)).not.toBe(before);
    // The modal's code is gone, so the dish opens as a page; or as a modal, if the new version was there first.
    await expect(page.locator('app-product, app-product-modal').getByText(name).first()).toBeVisible();
    await context.close();
  });

  test('while somebody is away: a shop’s link opens the shop', async ({ browser }) => {
    const context = await browser.newContext({ baseURL: city.origin });
    // Nobody's phone has fetched every page.
    await context.addInitScript(saveData);
    const first = await context.newPage();
    await first.goto('/');
    await expect.poll(() => first.evaluate(() => caches.match('/index.html').then(Boolean))).toBe(true);
    const before = await codeOf(first);
    await first.close();
    await release(folder);

    const page = await context.newPage();
    await page.goto('/shops/1');
    await expect(page.locator('app-product-cart-item').first()).toBeVisible();
    await expect(page).toHaveURL('/shops/1');
    expect(await codeOf(page)).not.toBe(before);
    await context.close();
  });

  test('while people have begun something: it waits for them', async ({ browser }) => {
    const context = await browser.newContext({ baseURL: city.origin });
    const [page, other] = [await context.newPage(), await context.newPage()];
    await other.goto('/robots.txt');
    // Keeps away the question whether to install the app.
    await other.evaluate(store, { 'tovelo:app_install_timestamp': Date.now() });
    const isKept = () =>
      page.evaluate(async () => !!navigator.serviceWorker.controller && !!(await caches.match('/index.html')));
    const outlast = async (before: string | null) => {
      await release(folder);
      await page.evaluate(() => document.dispatchEvent(new Event('visibilitychange')));
      const newest = () => other.goto('/').then(() => codeOf(other));
      await expect.poll(newest).not.toBe(before);
      await page.waitForTimeout(2000);
      expect(await codeOf(page)).toBe(before);
    };

    await page.goto('/shops/1');
    await expect.poll(isKept).toBe(true);
    const first = await codeOf(page);
    await page.locator('app-product-cart-item').first().click();
    await expect(page.locator('app-product-modal')).toBeVisible();
    await outlast(first);
    await page.keyboard.press('Escape');
    await expect.poll(() => codeOf(page)).not.toBe(first);

    await page.goto('/session/register');
    const second = await codeOf(page);
    const name = page.getByLabel('Name');
    await name.fill('Mina');
    await outlast(second);
    await name.fill('');
    await expect.poll(() => codeOf(page)).not.toBe(second);
    await context.close();
  });
});
