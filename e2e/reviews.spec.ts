import type { Page } from '@playwright/test';

import { type City, expect, screenOf, test } from './city';

const picture = (name: string) => ({
  name,
  mimeType: 'image/png',
  buffer: Buffer.from(
    'iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNk+M9QDwADhgGAWjR9awAAAABJRU5ErkJggg==',
    'base64',
  ),
});

/** The takeaway that waits at Mrs Ba's is handed over. */
async function fetched(city: City): Promise<void> {
  await fetch(`${city.origin}/sandbox/scene/lunchtime`, { method: 'POST' });
  const owner = await city.open('owner', { at: '/order' });
  const card = screenOf(owner).locator('app-owner-order-item').filter({ hasText: '#48203' });
  for (let step = 0; step < 2; step++) {
    await card.locator('.button.main').click();
    await owner.getByRole('alertdialog').getByRole('button', { name: 'Confirm' }).click();
    await expect(owner.getByRole('alertdialog')).toHaveCount(0);
  }
  await expect(card).toHaveCount(0);
  await owner.context().close();
}

const editorOf = (page: Page) => page.locator('app-comment-save-modal');
const entryOf = (page: Page, text: string) =>
  screenOf(page).locator('app-review-user-item').filter({ hasText: text }).first();

async function finish(page: Page): Promise<void> {
  await editorOf(page).getByRole('button', { name: 'Done' }).click();
  await page.getByRole('alertdialog').getByRole('button', { name: 'Confirm' }).click();
}

test('a review after lunch: pictures, an answer, a pin, and a reader from elsewhere', async ({ city }) => {
  await fetched(city);
  const mina = await city.open('customer', { at: '/order' });
  const had = screenOf(mina).locator('app-user-complete-order-item');
  await had.getByRole('button', { name: 'Write review' }).click();

  const editor = editorOf(mina);
  await editor.getByRole('button', { name: 'Ratings 4' }).click();
  await editor
    .getByRole('textbox')
    .first()
    .fill('Crisp rolls <img src="/assets/icon/favicon.png" onload="document.title=1"> again!');
  const field = editor.locator('input[type=file]');
  for (const [i, name] of ['rolls.png', 'table.png'].entries()) {
    await field.setInputFiles(picture(name));
    await expect(editor.locator('app-file-upload li img')).toHaveCount(i + 1);
  }
  await editor
    .getByRole('button', { name: /^Good / })
    .first()
    .click();
  await editor.getByPlaceholder(/how you feel/).fill('Just right');

  // The backend fails once; what was written stays.
  city.forgive('500 POST /api/shop-comments');
  await fetch(`${city.origin}/sandbox/scene/status-500`, { method: 'POST' });
  await finish(mina);
  await expect(editor.getByRole('textbox').first()).toHaveValue(/Crisp rolls/);
  await expect(editor.locator('app-file-upload li img')).toHaveCount(2);
  await expect(mina.locator('ion-loading')).toHaveCount(0);
  await finish(mina);
  await expect(editor).toHaveCount(0);
  await expect(had.getByRole('button', { name: 'Write review' })).toBeDisabled();

  // Mrs Ba answers and pins it.
  const owner = await city.open('owner', { at: '/shops/1/reviews?sort_name=resent' });
  const review = entryOf(owner, 'Crisp rolls');
  await review.getByRole('button', { name: 'Owner reply' }).click();
  await editorOf(owner).getByRole('textbox').first().fill('Cảm ơn bạn!');
  await finish(owner);
  await expect(review.locator('.answer')).toContainText('Cảm ơn bạn!');
  await review.getByRole('button', { name: 'Pin on top' }).click();
  await expect(screenOf(owner).locator('app-review-pin-item')).toContainText('Crisp rolls');

  // Linh reads it on the shop's page, in her language and in Mina's.
  const linh = await city.open('customer2', { at: '/shops/1', lang: 'ko' });
  await screenOf(linh).getByRole('tab', { name: '리뷰' }).click();
  await screenOf(linh).getByRole('button', { name: '추천순' }).click();
  await linh.getByRole('radio', { name: '최신순' }).click();
  const found = entryOf(linh, 'Crisp rolls');
  await expect(found.locator('app-image-item img')).toHaveCount(2);
  await expect(found).toContainText('[ko] Crisp rolls');
  await found.getByRole('button', { name: '원본보기' }).first().click();
  await expect(found.locator('.original')).toContainText('Crisp rolls');
  await expect(screenOf(linh).locator('app-review-pin-item')).toContainText('Crisp rolls');
  expect(await linh.title()).not.toBe('1');
});

test('what is meant for the owner reaches nobody else', async ({ city }) => {
  const [mina, linh] = await Promise.all([
    city.open('customer', { at: '/shops/1/reviews?sort_name=resent' }),
    city.open('customer2', { at: '/shops/1/reviews?sort_name=resent' }),
  ]);
  const note = 'This review can be only seen by the store owner';
  await expect(entryOf(mina, note).locator('app-review-item')).toHaveCount(1);
  await expect(entryOf(linh, note)).toBeVisible();
  await expect(entryOf(linh, note).locator('app-review-item')).toHaveCount(0);
});
