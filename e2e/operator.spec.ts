import type { Page } from '@playwright/test';

import { choose, confirm, expect, field, press, screenOf, test, told } from './city';

const card = (page: Page, text: string) => screenOf(page).getByRole('article').filter({ hasText: text });
const note = (page: Page) => screenOf(page).getByPlaceholder('Enter what was done');

test('a to-do is written for a shop, taken up and completed, and stands in the history of the shop', async ({
  city,
}) => {
  const manager = await city.open('manager', { at: '/myinfo' });
  await press(manager, 'Store manager');
  await screenOf(manager).getByRole('link', { name: 'View all' }).first().click();
  await screenOf(manager).getByRole('link', { name: 'Add', exact: true }).click();

  await press(manager, 'Add');
  await told(manager, 'Please enter a title');
  await field(manager, 'Title').fill('Show them the new printer');
  await choose(manager, 'Type', 'Written by hand');
  await press(manager, 'Search for stores');
  await screenOf(manager).getByPlaceholder('Search for stores').fill('bun cha');
  await manager.keyboard.press('Enter');
  await screenOf(manager)
    .getByRole('button', { name: /Bún Chả/ })
    .click();
  await press(manager, 'Add');
  await confirm(manager);
  await expect(card(manager, 'Show them the new printer')).toBeVisible();
  // So does the home that was left open.
  await manager.goBack();
  const home = manager.locator('app-manager-home');
  await expect(home.getByRole('link', { name: /Show them the new printer/ })).toBeVisible();
  await screenOf(manager).getByRole('link', { name: 'View all' }).first().click();
  await card(manager, 'Show them the new printer').getByRole('link').click();

  await press(manager, 'Processing');
  await told(manager, 'Enter what was done');
  await note(manager).fill('Called, and will be there on Friday');
  await press(manager, 'Processing');
  await confirm(manager);
  await expect(screenOf(manager).locator('.tag')).toHaveText('Processing');
  await note(manager).fill('It prints\nSo does the spare one');
  await press(manager, 'Completed');
  await confirm(manager);
  await expect(screenOf(manager).locator('.tag')).toHaveText('Done');
  await press(manager, 'Store support history');
  await expect(card(manager, 'It prints')).toContainText('Alex Tan');
  await expect(card(manager, 'It prints')).toContainText(/It prints\nSo does/, { useInnerText: true });
  await press(manager, 'Close');
  await expect(manager.locator('ion-modal')).toHaveCount(0);
  await manager.goBack();
  // The list that was left open shows the change.
  await expect(card(manager, 'Show them the new printer')).toContainText('Done');
});

test('a flagged word leads a manager to where it was said', async ({ city }) => {
  await fetch(`${city.origin}/sandbox/scene/lunchtime`, { method: 'POST' });
  const owner = await city.open('owner', { at: '/chats/room-way/orders/48201' });
  const field = screenOf(owner).getByRole('textbox');
  await expect(field).toBeEnabled();
  await field.fill('Next time just write to my Zalo');
  const filed = owner.waitForResponse(/inspection-notification/);
  await owner.keyboard.press('Enter');
  await filed;

  const manager = await city.open('manager', { at: '/shop-manage/manager-home' });
  const flagged = screenOf(manager).getByRole('listitem').filter({ hasText: 'Flagged word' });
  await flagged.getByRole('button', { name: 'Open' }).click();
  const room = manager.locator('app-chat-modal');
  await expect(room.locator('app-chat-message-item', { hasText: 'my Zalo' })).toBeVisible();
  await expect(room.getByRole('textbox')).toHaveCount(0);
});

test('a voucher keeps its amount when its shop is found by a mere name', async ({ city }) => {
  await fetch(`${city.origin}/sandbox/scene/bare`, { method: 'POST' });
  const manager = await city.open('manager', { at: '/shop-manage/shop-coupons/new' });
  await choose(manager, 'Currency', 'VND');
  const amount = field(manager, 'Amount').last();
  await amount.fill('30000');
  const shop = screenOf(manager).getByRole('button', { name: /^Select store/ });
  await shop.click();
  await screenOf(manager).getByPlaceholder('Search for stores').fill('bun cha');
  await manager.keyboard.press('Enter');
  await screenOf(manager)
    .getByRole('button', { name: /Bún Chả/ })
    .click();
  await expect(shop).toContainText('Bún Chả');
  await expect(amount).toHaveValue('30000');
});

test("the operator's work stays hidden from an owner", async ({ city }) => {
  const owner = await city.open('owner', { at: '/shop-manage/manager-home' });
  await expect(owner).toHaveURL('/myinfo');
  await expect(screenOf(owner).getByRole('link', { name: 'Tovelo Rider' })).toBeVisible();
  await expect(screenOf(owner).getByRole('button', { name: 'Store manager' })).toHaveCount(0);
  city.forgive('403 GET /api/manage-todos-mass');
  await owner.goto('/shop-manage/todos');
  await expect(screenOf(owner).getByText('This could not be loaded')).toBeVisible();
  await expect(screenOf(owner).getByRole('button', { name: 'Try again' })).toBeVisible();
  await expect(screenOf(owner).getByRole('article')).toHaveCount(0);
});
