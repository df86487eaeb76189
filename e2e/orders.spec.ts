import type { Page } from '@playwright/test';

import { expect, screenOf, test } from './city';

/** Mrs Ba's lunchtime: who waits for what. */
const delivery = '#48202';
const takeaway = '#48203';
const table = '#48204';
const handedOver = '#48205';
const carried = '#48201';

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
  await expect(screenOf(owner).locator('app-owner-order-item')).toHaveCount(5);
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
  await screenOf(owner).locator('app-owner-order-actions').getByRole('button', { name: 'Cancel order' }).click();
  await owner.getByRole('radio', { name: 'Out of ingredients' }).check();
  await owner.locator('app-order-cancel-modal').getByRole('button', { name: 'Cancel order' }).click();
  await owner.getByRole('alertdialog').getByRole('button', { name: 'Cancel order' }).click();
  await expect(screenOf(linh).locator('app-user-process-order-item')).toHaveCount(0);
  await owner.goto('/order');
  await expect(screenOf(owner).locator('app-owner-order-item')).toHaveCount(1);

  // Ordering again fills the cart with the same dishes.
  await had(linh).first().getByRole('button', { name: '다시주문하기' }).click();
  await expect(linh).toHaveURL('/cart');
  await expect(screenOf(linh).locator('app-cart-lines .lines li')).toHaveCount(2);
});

test('a card that a new order has pushed under the finger takes no tap', async ({ city }) => {
  await fetch(`${city.origin}/sandbox/scene/lunchtime`, { method: 'POST' });
  const owner = await city.open('owner', { at: '/order' });
  await cardOf(owner, '#').nth(3).waitFor();
  // The finger is on its way to the first card when another comes to lie there.
  await owner.evaluate(() => {
    const first = () => document.querySelector('app-owner-order-item')!;
    const card = first();
    const look = new MutationObserver(() => {
      if (first() === card) return;
      const { x, y, width } = first().getBoundingClientRect();
      look.disconnect();
      const hit = document.elementFromPoint(x + width / 2, y + 40) as HTMLElement;
      hit.click();
      document.title = hit.closest('app-owner-order-item') ? 'The new one' : 'Nothing';
    });
    look.observe(document.querySelector('#order-panel-orders')!, { childList: true, subtree: true });
  });
  await fetch(`${city.origin}/sandbox/scene/one-more`, { method: 'POST' });
  await expect(owner).toHaveTitle('Nothing');
  await expect(owner).toHaveURL('/order');
  await cardOf(owner, '#').nth(1).locator('.card-link').click();
  await expect(owner).toHaveURL(/chats/);
});

test('a page that comes back hears of a new order although its connection has died meanwhile', async ({ city }) => {
  await fetch(`${city.origin}/sandbox/scene/lunchtime`, { method: 'POST' });
  const owner = await city.open('owner', { at: '/robots.txt' });
  let die = () => {};
  await owner.routeWebSocket(/\.ws\?/, (phone) => {
    const database = phone.connectToServer();
    die = () => [phone, database].forEach((end) => end.onMessage(() => {}));
  });
  await owner.goto('/order');
  await expect(cardOf(owner, '#')).toHaveCount(5);
  die();
  await fetch(`${city.origin}/sandbox/scene/one-more`, { method: 'POST' });
  await owner.evaluate(() => document.dispatchEvent(new Event('visibilitychange')));
  await expect(cardOf(owner, '#')).toHaveCount(6);
});

test('of two who take the same step, the slower one is told and sees it', async ({ city }) => {
  await fetch(`${city.origin}/sandbox/scene/lunchtime`, { method: 'POST' });
  city.forgive('422 PUT /api/orders/…/change-status/…');
  // The shop and its deliverer, at the door.
  const phones = await Promise.all([city.open('owner', { at: '/order' }), city.open('worker', { at: '/order' })]);
  for (const phone of phones) await cardOf(phone, carried).locator('.button.main').click();
  const questions = phones.map((phone) => phone.getByRole('alertdialog').getByRole('button', { name: 'Confirm' }));
  for (const question of questions) await expect(question).toBeVisible();
  const refusal = "This order can't be changed to that status";
  const told = Promise.any(phones.map((phone) => phone.getByText(refusal).first().waitFor()));
  await Promise.all(questions.map((question) => question.click()));
  await told;
  for (const phone of phones) await expect(cardOf(phone, carried).locator('.tags')).toContainText('Arrival');
});

test('an order is looked up and passed on; one that is not there leads back', async ({ city }) => {
  await fetch(`${city.origin}/sandbox/scene/lunchtime`, { method: 'POST' });
  const permissions = ['geolocation', 'clipboard-read', 'clipboard-write'];
  const page = await city.open('customer', { at: '/chats/order-detail/48201', permissions });
  await expect(screenOf(page).locator('app-items-info-item')).toContainText('Total payment amount');
  await screenOf(page).getByRole('button', { name: 'Copy' }).first().click();
  await page.locator('app-order-detail-option-popover').getByRole('button', { name: 'Korean' }).click();
  await expect(page.getByText('The message has been copied')).toBeVisible();
  expect(await page.evaluate(() => navigator.clipboard.readText())).toMatch(/48201[^]*결제금액: 235,500/);

  await page.goto('/chats/order-detail/1');
  await expect(page).toHaveURL('/order');
  await expect(page.locator('ion-loading')).toHaveCount(0);
});

test('a past order is reviewed, had again and taken out of the list', async ({ city }) => {
  await fetch(`${city.origin}/sandbox/scene/evening`, { method: 'POST' });
  const page = await city.open('customer', { at: '/myinfo' });
  await screenOf(page).getByText('Order history').click();
  const orders = screenOf(page).locator('app-user-order-item');
  await expect(orders.first()).toBeVisible();
  const count = await orders.count();
  // She has had one this evening, and waits for another.
  const had = orders.nth(1);
  await expect(had).toContainText('Total payment amount');

  await had.getByRole('button', { name: 'Write review' }).click();
  const editor = page.locator('app-comment-save-modal');
  await editor.getByRole('button', { name: 'Ratings 5' }).click();
  await editor.getByRole('textbox').first().fill('Every time');
  await editor.getByRole('button', { name: 'Done' }).click();
  await page.getByRole('alertdialog').getByRole('button', { name: 'Confirm' }).click();
  await expect(had.getByRole('button', { name: 'Reviewed' })).toBeDisabled();

  const dishes = await had.locator('li > :first-child').allTextContents();
  await had.getByRole('button', { name: 'Order again' }).click();
  await expect(page).toHaveURL('/cart');
  const lines = screenOf(page).locator('app-cart-lines .lines li');
  await expect(lines).toHaveCount(dishes.length);
  await expect(lines.first()).toContainText(dishes[0].split(' x ')[0].trim());

  await page.goBack();
  await had.getByRole('button', { name: 'Store details' }).click();
  await expect(page).toHaveURL('/shops/1');
  await page.goBack();
  await had.getByRole('button', { name: 'Delete' }).click();
  await page.getByRole('alertdialog').getByRole('button', { name: 'Confirm' }).click();
  await expect(orders).toHaveCount(count - 1);
});

test('the back office finds an order, and follows it', async ({ city }) => {
  await fetch(`${city.origin}/sandbox/scene/lunchtime`, { method: 'POST' });
  const [office, kitchen] = await Promise.all([
    city.open('manager', { at: '/shop-manage/orders' }),
    city.open('owner', { at: '/order' }),
  ]);
  const found = screenOf(office).locator('app-owner-order-item');
  await expect(found.nth(5)).toBeVisible();
  await screenOf(office).getByRole('searchbox').fill('48202');
  await office.keyboard.press('Enter');
  await expect(found).toHaveCount(1);
  await found.locator('.card-link').click();
  const status = screenOf(office).locator('app-order-status-info');
  await expect(status).toContainText('Order received');
  await step(kitchen, delivery);
  await expect(status).toContainText('Order confirmed');
  await screenOf(office).getByRole('button', { name: 'Delay notification', exact: true }).click();
  await office.getByRole('alertdialog').getByRole('button', { name: 'Confirm' }).click();
  await expect(office.getByText('Message has been sent')).toBeVisible();
});
