import type { Page } from '@playwright/test';

import { expect, screenOf, test } from './city';

/** Mrs Ba's lunchtime: who waits for what. */
const delivery = '#48202';
const takeaway = '#48203';
const table = '#48204';
const handedOver = '#48205';

const cardOf = (page: Page, id: string) => screenOf(page).locator('app-owner-order-item').filter({ hasText: id });

/** The one large button, and the question before it. */
async function step(owner: Page, id: string): Promise<void> {
  await cardOf(owner, id).locator('.button.main').click();
  await owner.getByRole('alertdialog').getByRole('button', { name: 'Confirm' }).click();
  await expect(owner.getByRole('alertdialog')).toHaveCount(0);
}

test('a shop moves its orders on in the order tab, and each customer follows', async ({ city }) => {
  await fetch(`${city.origin}/sandbox/scene/lunchtime`, { method: 'POST' });
  const [owner, linh, mina] = await Promise.all([
    city.open('owner', { at: '/order' }),
    city.open('customer2', { at: '/order', lang: 'ko' }),
    city.open('customer', { at: '/order' }),
  ]);
  const mine = (page: Page, text: string | RegExp) =>
    screenOf(page).locator('app-user-process-order-item').filter({ hasText: text });
  const had = (page: Page) => screenOf(page).locator('app-user-complete-order-item');
  // Three phones start at once, each with a sign-in to the live data.
  await expect(screenOf(owner).locator('app-owner-order-item')).toHaveCount(5, { timeout: 30_000 });
  await expect(screenOf(linh).locator('app-user-process-order-item')).toHaveCount(3);

  // A delivery, from the first look at it to the door.
  for (const now of [
    '주문이 확인 되었습니다',
    '상품을 준비중입니다',
    '배달을 시작 하였습니다',
    '직원이 고객님이 계신곳에 도착했습니다',
  ]) {
    await step(owner, delivery);
    await expect(mine(linh, now).locator('h3').filter({ hasText: now }).first()).toBeVisible();
  }
  await step(owner, delivery);
  await expect(cardOf(owner, delivery)).toHaveCount(0);
  await expect(had(linh)).toHaveCount(1);

  // What is fetched is never on the road.
  await step(owner, takeaway);
  await expect(mine(mina, 'Pick up is ready now').getByRole('progressbar')).toHaveAttribute('aria-valuenow', '78');
  await step(owner, takeaway);
  await expect(had(mina)).toHaveCount(1);

  for (const now of ['상품을 준비중입니다', '예약 준비가 완료되었습니다']) {
    await step(owner, table);
    await expect(mine(linh, now).locator('h3').filter({ hasText: now }).first()).toBeVisible();
  }
  await step(owner, table);
  await expect(had(linh)).toHaveCount(2);

  // One can't be cooked after all.
  await cardOf(owner, handedOver).locator('.card-link').click();
  await screenOf(owner).locator('app-owner-order-actions').getByRole('button', { name: 'Order cancelled' }).click();
  await owner.getByRole('radio', { name: 'Out of ingredients' }).check();
  await owner.locator('app-order-cancel-modal').getByRole('button', { name: 'Order cancelled' }).click();
  await owner.getByRole('alertdialog').getByRole('button', { name: 'Confirm' }).click();
  await expect(screenOf(linh).locator('app-user-process-order-item')).toHaveCount(0);
  await owner.goto('/order');
  await expect(screenOf(owner).locator('app-owner-order-item')).toHaveCount(1);

  // Ordering again fills the cart with the same dishes.
  await had(linh).first().getByRole('button', { name: '다시주문하기' }).click();
  await expect(linh).toHaveURL('/cart');
  await expect(screenOf(linh).locator('app-cart-lines .lines li')).toHaveCount(2);
});

test('of two who take the same step, the slower one is told and sees it', async ({ city }) => {
  await fetch(`${city.origin}/sandbox/scene/lunchtime`, { method: 'POST' });
  city.forgive('422 PUT /api/orders/…/change-status/…');
  const phones = await Promise.all([city.open('owner', { at: '/order' }), city.open('owner', { at: '/order' })]);
  for (const phone of phones) await cardOf(phone, delivery).locator('.button.main').click({ timeout: 30_000 });
  const questions = phones.map((phone) => phone.getByRole('alertdialog').getByRole('button', { name: 'Confirm' }));
  for (const question of questions) await expect(question).toBeVisible();
  await Promise.all(questions.map((question) => question.click()));
  for (const phone of phones) {
    await expect(cardOf(phone, delivery).locator('.tags')).toContainText('Order confirmed');
  }
});
