import type { Page } from '@playwright/test';

import { expect, screenOf, test } from './city';

/** Every answer takes half a second; which pages of a list are asked for, one after the other. */
async function onSlowLine(page: Page, list: string): Promise<string[]> {
  const asked: string[] = [];
  await page.route('**/api/**', async (route) => {
    const { pathname, searchParams } = new URL(route.request().url());
    if (pathname.includes(list)) asked.push(searchParams.get('page')!);
    await new Promise((resolve) => setTimeout(resolve, 500));
    await route.continue().catch(() => {});
  });
  return asked;
}

const scrolled = (page: Page, by = 0) =>
  screenOf(page)
    .locator('ion-content')
    .evaluate(async (content: HTMLElement & { getScrollElement(): Promise<HTMLElement> }, by) => {
      const scroller = await content.getScrollElement();
      scroller.scrollTop += by;
      return scroller.scrollTop;
    }, by);

const toBottom = (page: Page) => scrolled(page, 1e6);

for (const [what, path, request, row] of [
  ['list', '/rank-products', '/radius-menu-rank', 'app-product-item'],
  ['grid', '/shops/35/search-products?categoryId=204', '/product-search', 'app-product-row-item'],
]) {
  test(`a ${what} brings one page for each time that somebody gets to its end`, async ({ city }) => {
    const page = await city.open('customer');
    const asked = await onSlowLine(page, request);
    await page.goto(path);
    const rows = screenOf(page).locator(row);
    await expect(rows.first()).toBeVisible();
    expect(asked).toEqual(['1']);

    await toBottom(page);
    await expect.poll(() => asked).toEqual(['1', '2']);
    // If the list stayed at its end by itself, it would ask for page after page.
    await page.waitForTimeout(1500);
    expect(asked).toEqual(['1', '2']);
  });
}

test('another kind of dishes, and another address, begin at the top of the list', async ({ city }) => {
  const page = await city.open(undefined, { at: '/menu-products' });
  const screen = screenOf(page);
  await expect(screen.locator('app-product-item').first()).toBeVisible();
  expect(await toBottom(page)).toBeGreaterThan(0);
  await screen.getByRole('button', { name: 'Noodles' }).click();
  await expect.poll(() => scrolled(page)).toBe(0);

  await screen.getByRole('button', { name: 'All', exact: true }).click();
  await expect.poll(() => toBottom(page)).toBeGreaterThan(1000);
  await screen.locator('.address').click();
  await screen.getByRole('button', { name: 'Hoi An' }).click();
  await expect(page.locator('app-delivery-address')).toHaveCount(0);
  await expect(screen.locator('app-product-item').first()).toBeVisible();
  await expect.poll(() => scrolled(page)).toBe(0);
});

test('a list whose page fails, or comes without its rows, is tried again where it stopped', async ({ city }) => {
  const page = await city.open('customer');
  const answers = [{ json: null }, undefined, { json: {} }];
  await page.route('**/api/radius-menu-rank*/**', (route) => {
    const answer = answers.shift();
    return answer ? route.fulfill(answer) : route.continue();
  });
  await page.goto('/rank-products');
  const screen = screenOf(page);
  await screen.getByRole('button', { name: 'Try again' }).click();
  await expect(screen.locator('app-product-item').first()).toBeVisible();
  await toBottom(page);
  const again = screen.getByRole('button', { name: 'Try again' });
  await again.waitFor();
  const second = page.waitForResponse((answer) => answer.url().includes('page=2') && answer.ok());
  await again.click();
  const { data } = (await (await second).json()) as { data: { name: string }[] };
  await toBottom(page);
  await expect(
    screen
      .locator('app-product-item')
      .filter({ hasText: data.at(-1)!.name })
      .first(),
  ).toBeVisible();
});

test('a list that lies beneath shows what the later link asks for', async ({ city }) => {
  const page = await city.open('customer', { at: '/shops/36/search-products' });
  const screen = screenOf(page);
  await screen.locator('app-product-cart-item').getByRole('button', { name: 'Add to cart' }).first().click();
  await screen.locator('app-shop-footer button').click();
  await screen.locator('app-cart-lines a[href="/shops/36"]').last().click();
  await screen.locator('app-shop-tab-grid-categories').getByRole('link', { name: 'Snacks' }).click();
  await expect(screen.getByRole('button', { name: 'Snacks' })).toHaveAttribute('aria-pressed', 'true');
  await expect(screen.locator('app-product-row-item').first()).toContainText('crisps');

  await page.goto('/shops/1/reviews');
  await screen.getByRole('link', { name: 'Bún Chả Cô Ba' }).click();
  await screen.getByRole('tab', { name: 'Reviews' }).click();
  const filtered = page.waitForResponse(/is_only_photo=true/);
  await screen.getByLabel('Photo reviews').check();
  await filtered;
  await page.route('**/api/shops/1/reviews?*', (route) => route.fulfill({ json: null }), { times: 1 });
  await screen.locator('a[href*="reviews?is_only_photo_review=true"]').click();
  // Named, as the shop's page has such a field as well, and takes a moment to leave.
  const reviews = page.locator('app-reviews');
  await expect(reviews.getByLabel('Photo reviews')).toBeChecked();
  await reviews.getByRole('button', { name: 'Try again' }).click();
  await expect(reviews.locator('app-review-user-item').first()).toBeVisible();
});
