import type { Page } from '@playwright/test';

import { expect, screenOf, test } from './city';

async function say(page: Page, words: string): Promise<void> {
  const field = screenOf(page).getByRole('textbox');
  await expect(field).toBeEnabled();
  await field.fill(words);
  await page.keyboard.press('Enter');
}

test('a visitor looks around in a mart, likes something and asks the shop, which answers', async ({ city }) => {
  const page = await city.open(undefined, { at: '/shops/36' });
  const screen = screenOf(page);

  await test.step('its parts, its pictures and what people buy', async () => {
    await screen.getByRole('link', { name: 'Menu', exact: true }).click();
    await page.locator('app-shop-product-categories').getByRole('button', { name: 'Snacks' }).click();
    await expect(page).toHaveURL(/\/shops\/36\/search-products\?categoryId=\d+$/);
    await page.goBack();
    await screen.getByRole('link', { name: 'Recent history' }).click();
    await expect(screen.getByText('No recent history')).toBeVisible();
    await page.goBack();
    await page.goBack();

    await screen.getByRole('link', { name: 'Photo' }).click();
    await screen.getByRole('button', { name: 'Menu' }).first().click();
    await expect(page.locator('app-product-modal footer')).toContainText('Add to cart');
    await page.locator('app-product-modal').getByRole('button', { name: 'Close' }).click();
    await expect(page.locator('app-product-modal')).toHaveCount(0);
    await page.goBack();
  });

  await test.step('one of them is liked, and found again', async () => {
    await screen.getByRole('button', { name: 'Expand details' }).click();
    await screen.getByRole('link', { name: 'Recent Orders' }).click();
    await expect(screen.getByRole('heading', { name: 'Recent Order Menu Ranking' })).toBeVisible();
    const best = screen.locator('app-product-cart-item').first().locator('.open');
    const name = await best.locator('strong').innerText();
    await best.click();
    const heart = page.locator('app-product-modal').getByRole('button', { name: 'Favorite' });
    await heart.click();
    await expect(heart).toHaveAttribute('aria-pressed', 'true');
    await page.goto('/likes');
    await screen.getByRole('button', { name: 'Menu', exact: true }).click();
    await expect(screen.locator('app-product-item')).toContainText(name);
  });

  await test.step('who asks something has a name', async () => {
    await page.goto('/shops/36/product-categories');
    await screen.getByRole('button', { name: 'Inquiry' }).click();
    await screen.getByLabel('E-mail', { exact: true }).fill('customer@tovelo.test');
    await screen.getByLabel('Password', { exact: true }).fill('tovelo1234');
    await screen.getByRole('button', { name: 'Sign in', exact: true }).click();
    await expect(page).toHaveURL('/shops/36/product-categories');
    await screen.getByRole('button', { name: 'Inquiry' }).click();
    await expect(page).toHaveURL('/shops/36/question');
  });

  const question = 'Do you have kimchi in small bags?';
  await test.step('the question waits in a room of its own', async () => {
    await screen.getByRole('textbox').fill(question);
    // Waits for the live database, over which the question is sent.
    await expect(screen.locator('.seen')).toContainText(/Unknown|20/);
    await screen.getByRole('button', { name: 'Inquire' }).click();
    await page.getByRole('alertdialog').getByRole('button', { name: 'Confirm' }).click();
    await expect(page).toHaveURL('/order');
    await screen.locator('app-user-process-question-item', { hasText: question }).locator('.card-link').click();
    await expect(screen.locator('app-chat-message-item', { hasText: question })).toBeVisible();
  });

  await test.step('the owner answers', async () => {
    const kim = await city.open('owner2', { at: '/order?orderSegId=questions' });
    const asked = screenOf(kim).locator('app-owner-question-item', { hasText: question });
    await asked.locator('.card-link').click();
    await say(kim, 'Yes, 200 g');
    await expect(screen.locator('app-chat-message-item', { hasText: 'Yes, 200 g' })).toBeVisible();
  });
});
