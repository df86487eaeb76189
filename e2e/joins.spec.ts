import type { Page } from '@playwright/test';

import { choose, confirm, expect, field, press, screenOf, test, told } from './city';

async function choosePlace(page: Page, street: string, detail: string) {
  await screenOf(page).getByRole('link', { name: 'Change' }).click();
  await expect(page).toHaveURL('/delivery-address/location');
  const search = screenOf(page).getByRole('searchbox');
  await search.fill(street);
  await search.press('Enter');
  await screenOf(page).getByRole('button', { name: street }).first().click();
  await screenOf(page).getByRole('searchbox', { name: 'Detailed address' }).fill(detail);
  await press(page, 'Confirm');
}

/** What the operator's people do on their own site, which isn't part of the app. */
async function onTheOperatorsSite(origin: string, path: string) {
  const post = (address: string, body: object, token = '') =>
    fetch(`${origin}/api${address}`, {
      method: 'POST',
      headers: { 'content-type': 'application/json', authorization: `Bearer ${token}` },
      body: JSON.stringify(body),
    });
  const answer = await post('/login', { email: 'manager@tovelo.test', password: 'tovelo1234' });
  const { token } = (await answer.json()) as { token: string };
  expect((await post(path, {}, token)).status).toBe(200);
}

test('an application for a new shop travels from its owner over a to-do to its approval', async ({ city }) => {
  const owner = await city.open('customer2', { at: '/shop-manage/owner-joins' });
  await screenOf(owner).getByRole('link', { name: 'Add' }).click();
  await press(owner, 'Send');
  await told(owner, 'Enter business name');
  await field(owner, 'Business name').fill('Tran Gia Linh');
  await choose(owner, 'Business country code', 'Vietnam +84');
  const telephone = field(owner, 'Business contact number');
  // The second time a picture was copied, which has no text.
  for (const copied of ['０２３６ 3822 123', '']) {
    await telephone.selectText();
    await telephone.evaluate((input, copied) => {
      const clipboardData = new DataTransfer();
      clipboardData.setData('text', copied);
      input.dispatchEvent(new ClipboardEvent('paste', { clipboardData, cancelable: true }));
    }, copied);
    await expect(telephone).toHaveValue('02363822123');
  }
  await field(owner, 'Store name').fill('Linh Tea House');
  await expect(field(owner, 'Address')).toHaveValue(/Da Nang/);
  await screenOf(owner).locator('input[type=file]').setInputFiles('docs/tovelo.jpg');
  await expect(screenOf(owner).getByRole('img', { name: 'tovelo.jpg' })).toBeVisible();
  await press(owner, 'Send');
  await confirm(owner);
  await told(owner, 'Saved');
  await expect(owner).toHaveURL('/shop-manage/owner-joins');
  const card = screenOf(owner).getByRole('article').filter({ hasText: 'Linh Tea House' });
  await expect(card).toContainText('Received');

  const manager = await city.open('manager', { at: '/shop-manage/todos' });
  await screenOf(manager).getByRole('article').filter({ hasText: 'Linh Tea House' }).getByRole('link').click();
  await press(manager, 'Open');
  await expect(field(manager, 'Store name')).toHaveValue('Linh Tea House');
  await expect(screenOf(manager).getByRole('img', { name: 'tovelo.jpg' })).toBeVisible();
  await press(manager, 'Completed');
  await confirm(manager);
  await expect(screenOf(manager).getByText('Done')).toBeVisible();

  await card.getByRole('link').click();
  await expect(screenOf(owner).getByText('Done')).toBeVisible();
  await expect(screenOf(owner).getByRole('button', { name: 'Change', exact: true })).toBeDisabled();
  await expect(screenOf(owner).getByRole('button', { name: 'Completed' })).toHaveCount(0);

  // Licences and telephone numbers are nobody else's business.
  city.forgive('403 GET /api/owner-joins/…');
  const other = await city.open('customer', { at: new URL(owner.url()).pathname });
  await expect(screenOf(other).getByRole('button', { name: 'Try again' })).toBeVisible();
  await expect(screenOf(other).getByText('Linh Tea House')).toHaveCount(0);
});

test('somebody asks to join with a shop, and has one once the operator agrees', async ({ city }) => {
  const owner = await city.open('customer2', { at: '/contact' });
  await press(owner, 'Inquiry for store registration');
  await press(owner, 'Save');
  await expect(screenOf(owner).getByText('This is a required field').first()).toBeVisible();
  await field(owner, 'City').click();
  await screenOf(owner).getByRole('button', { name: 'Hoi An' }).click();
  await field(owner, 'Phone number').fill('905112202');
  await field(owner, 'Store name').fill('Linh Tea House');
  await choosePlace(owner, 'Nguyen Thi Minh Khai', '90');
  await expect(field(owner, 'Address')).toHaveValue('90, Nguyen Thi Minh Khai, Hoi An');
  await press(owner, 'Save');
  await confirm(owner);
  await told(owner, 'Your store open request has been sent');

  await owner.goto('/ceo-home');
  await expect(screenOf(owner).getByText('Waiting for your entry to be processed')).toBeVisible();
  const manager = await city.open('manager', { at: '/shop-manage/todos' });
  await expect(screenOf(manager).getByRole('article').first()).toContainText('Entry request: Linh Tea House');
  await onTheOperatorsSite(city.origin, '/shop-tasks/61/store-shop');
  await owner.reload();
  await expect(screenOf(owner).getByText('Linh Tea House').first()).toBeVisible();
});
