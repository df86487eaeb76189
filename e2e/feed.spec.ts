import { type Page } from '@playwright/test';

import { expect, screenOf, test } from './city';

const playing = (page: Page) =>
  page
    .locator('video')
    .evaluateAll((films: HTMLVideoElement[]) => films.filter((film) => !film.paused && film.currentTime > 0).length);

test('somebody who only looks around, in Thai: films and dishes, an event, and what they like', async ({ city }) => {
  const page = await city.open(undefined, { lang: 'th', viewport: { width: 390, height: 844 } });
  const screen = screenOf(page);
  await page.getByRole('tab', { name: 'แนะนำ' }).click();
  const feed = page.locator('app-post');
  await expect(feed.locator('app-product-video-row-item').first()).toBeVisible();
  await expect.poll(() => playing(page)).toBe(1);
  await expect(feed.locator('video')).toHaveCount(1);
  expect(await feed.locator('video').evaluate((film: HTMLVideoElement) => film.muted)).toBe(true);

  // Further down another film plays, and no other one with it.
  const scroller = feed.locator('ion-content .inner-scroll');
  await scroller.evaluate((pane) => pane.scrollTo(0, 3000));
  await expect.poll(() => playing(page)).toBe(1);
  const dishes = feed.locator('app-product-video-row-item .products a');
  const place = () => scroller.evaluate((pane) => pane.scrollTop);
  let name = '';
  let left = 0;
  // The rows in sight change while more of them arrive: a dish may be gone before it is tapped.
  await expect(async () => {
    name = (await dishes.nth(8).getAttribute('aria-label'))!;
    const dish = dishes.and(feed.getByRole('link', { name, exact: true })).first();
    await dish.scrollIntoViewIfNeeded({ timeout: 2000 });
    left = await place();
    await dish.click({ timeout: 2000 });
  }).toPass();
  await expect(screen.getByRole('heading', { name }).first()).toBeVisible();
  await expect.poll(() => playing(page)).toBe(0);
  await screen.getByRole('button', { name: 'ถูกใจ' }).first().click();

  await page.goBack();
  await expect(feed).toBeVisible();
  expect(await place()).toBe(left);
  await expect.poll(() => playing(page)).toBe(1);

  await feed.getByRole('link', { name: 'ถูกใจ' }).click();
  const likes = page.locator('app-kept');
  await likes.getByRole('button', { name: 'เมนู', exact: true }).click();
  await expect(likes.locator('app-product-item')).toContainText(name);

  await page.goto('/promotions');
  await screen.getByRole('link', { name: /มื้อเที่ยงริมหาด/ }).click();
  await screen.getByRole('button', { name: 'ดูร้าน' }).click();
  await expect(page).toHaveURL(/\/shops\/1$/);
});

test('filters narrow the feed, and a question reaches the operator', async ({ city }) => {
  const page = await city.open('customer', { at: '/post' });
  const screen = screenOf(page);
  const rows = screen.locator('app-product-video-row-item');
  await expect(rows.first()).toBeVisible();
  await page.getByRole('button', { name: 'Minimum' }).click();
  const [asked] = await Promise.all([
    page.waitForRequest(/pick-page\?/),
    page
      .locator('ion-modal')
      .getByRole('button', { name: /50,000/ })
      .first()
      .click(),
  ]);
  expect(new URL(asked.url()).searchParams.get('product_filter_limit_price')).toBe('50000');
  await expect(rows.first()).toBeVisible();

  await page.goto('/contact');
  await screen.getByRole('button', { name: 'Customer Inquiry' }).click();
  await expect(page.getByRole('button', { name: 'Done' })).toBeDisabled();
  await page.getByLabel('Contents').fill('Where is my voucher?');
  await page.getByRole('button', { name: 'Done' }).click();
  await expect(page.locator('ion-toast')).toContainText('Your inquiry has been received');
});
