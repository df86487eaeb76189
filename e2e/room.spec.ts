import type { Page } from '@playwright/test';
import sharp from 'sharp';

import { type City, type Person, expect, screenOf, test } from './city';

const room = '/chats/room-way/orders/48201';

const lunchtime = (city: City) => fetch(`${city.origin}/sandbox/scene/lunchtime`, { method: 'POST' });

async function enter(city: City, person: Person, at = room): Promise<Page> {
  const page = await city.open(person, { at });
  // Several phones start at the same time here, and what is said to one that isn't there yet takes longer.
  await expect(screenOf(page).getByRole('textbox')).toBeEnabled();
  await screenOf(page).locator('app-chat-message-item').first().waitFor();
  return page;
}

/** The last message that holds these words, with what stands around it. */
const said = (page: Page, words: string) => screenOf(page).locator('app-chat-message-item', { hasText: words }).last();

async function say(page: Page, words: string): Promise<void> {
  const field = screenOf(page).getByRole('textbox');
  await expect(field).toBeEnabled();
  await field.fill(words);
  await page.keyboard.press('Enter');
}

async function choose(page: Page, words: string, choice: string): Promise<void> {
  await said(page, words).getByRole('button', { name: 'See more' }).click();
  await page.locator('ion-popover').getByText(choice, { exact: true }).click();
}

test('customer, shop and deliverer see one order move in one conversation', async ({ city }) => {
  // Three phones on one machine.
  test.slow();
  await lunchtime(city);
  const [mina, ba] = await Promise.all([enter(city, 'customer'), enter(city, 'owner')]);

  await test.step('they write, a screen reader says it, and they see who has read it', async () => {
    const words = screenOf(ba).getByRole('status').getByText('Mina Park: Is it still hot?');
    await Promise.all([words.waitFor(), say(mina, 'Is it still hot?')]);
    await expect(said(ba, 'Is it still hot?')).toBeVisible();
    await expect(said(mina, 'Is it still hot?')).toContainText('1 Unread');
  });
  const hung = await enter(city, 'worker');
  await expect(said(hung, 'Is it still hot?')).toBeVisible();
  await expect(said(mina, 'Is it still hot?')).not.toContainText('Unread');

  await test.step('the shop sends a picture', async () => {
    await screenOf(ba).getByRole('button', { name: 'Add a photo' }).click();
    const picture = await ba.screenshot({ clip: { x: 0, y: 0, width: 60, height: 60 } });
    await screenOf(ba)
      .locator('input[type=file]')
      .setInputFiles({ name: 'bag.png', mimeType: 'image/png', buffer: picture });
    await screenOf(ba).locator('app-chat-image-panel').getByRole('button', { name: 'Send' }).click();
    for (const page of [ba, mina]) {
      await expect(
        screenOf(page).locator('app-chat-message-item').last().locator('img[src*="/uploads/"]'),
      ).toBeVisible();
    }
    await screenOf(mina).locator('img[src*="/uploads/"]').click();
    await expect(mina.locator('app-photo-views-modal')).toBeVisible();
    await mina.locator('app-photo-views-modal').getByRole('button', { name: 'Close' }).click();
  });

  await test.step('the deliverer says where he is', async () => {
    await screenOf(hung).getByRole('button', { name: 'Send Location' }).click();
    await hung.getByRole('alertdialog').getByRole('button', { name: 'Confirm' }).click();
    const place = screenOf(mina).locator('app-chat-message-item').last();
    await expect(place.locator('img[src*="static-map"]')).toBeVisible();
  });

  await test.step('words are translated for everybody', async () => {
    await said(mina, 'Em đang tới').getByRole('button', { name: 'Translate' }).click();
    for (const page of [mina, ba]) await expect(said(page, 'Em đang tới')).toContainText('[en] Em đang tới');
  });

  await test.step('a message is taken back', async () => {
    await choose(mina, 'Is it still hot?', 'Delete');
    for (const page of [mina, ba, hung]) {
      await expect(screenOf(page).getByText('This is a deleted message')).toBeVisible();
      await expect(said(page, 'Is it still hot?')).toBeHidden();
    }
  });

  await test.step('the order arrives', async () => {
    await screenOf(hung).getByRole('button', { name: 'Mark as arrived' }).click();
    for (const page of [mina, ba, hung]) await expect(said(page, 'has arrived')).toBeVisible();
    await expect(screenOf(ba).getByRole('button', { name: 'Complete delivery' })).toBeEnabled();
  });

  await test.step("the customer's line drops and comes back", async () => {
    const field = screenOf(mina).getByRole('textbox');
    await field.fill('I am on my way');
    await mina.context().setOffline(true);
    await expect(field).toBeDisabled();
    await say(ba, 'He is at the <lobby desk>');
    await say(hung, 'I am the one with the red scooter');
    await expect(field).toHaveValue('I am on my way');

    await mina.context().setOffline(false);
    await expect(said(mina, 'red scooter')).toBeVisible();
    await expect(said(mina, 'at the <lobby desk>')).toBeVisible();
    await screenOf(mina).getByRole('button', { name: 'Send', exact: true }).click();
    await expect(said(ba, 'I am on my way')).toBeVisible();
    await expect(screenOf(ba).getByText('I am on my way')).toHaveCount(1);
  });
});

test('a photo that is larger than the backend takes arrives, in a size for every phone', async ({ city }) => {
  await lunchtime(city);
  const page = await enter(city, 'customer');
  const noise = { type: 'gaussian', mean: 128, sigma: 60 } as const;
  const buffer = await sharp({ create: { width: 2400, height: 5000, channels: 3, background: 'grey', noise } })
    .jpeg({ quality: 97 })
    .toBuffer();
  expect(buffer.length).toBeGreaterThan(10 * 1024 * 1024);
  await screenOf(page).getByRole('button', { name: 'Add a photo' }).click();
  await screenOf(page).locator('input[type=file]').setInputFiles({ name: 'bag.jpg', mimeType: 'image/jpeg', buffer });
  await screenOf(page).locator('app-chat-image-panel').getByRole('button', { name: 'Send' }).click();
  const photo = screenOf(page).locator('app-chat-message-item').last().locator('img[src*="/uploads/"]');
  await expect.poll(() => photo.evaluate((img: HTMLImageElement) => img.naturalWidth)).toBe(1500);
});

test('"back" closes the menu of a room, from which somebody can be reported', async ({ city }) => {
  await lunchtime(city);
  const page = await enter(city, 'customer');
  const members = screenOf(page).getByRole('button', { name: 'Chat member' });
  const menu = page.locator('ion-menu.show-menu');
  const hung = menu.locator('li', { hasText: 'Hùng' });
  for (const isOpening of [true, false]) {
    await members.click();
    if (isOpening) await expect(menu).toBeVisible();
    else await hung.click({ trial: true });
    await Promise.race([page.goBack(), expect(menu).toHaveCount(0)]);
    await expect(menu).toHaveCount(0);
    await expect(page).toHaveURL(room);
  }

  await members.click();
  await hung.getByRole('button', { name: 'Report' }).click();
  const report = page.locator('app-complaint-save-modal');
  await report.getByRole('textbox').fill('He shouted at the door');
  await report.locator('.button.main').click();
  await expect(page.locator('ion-toast')).toContainText('Your report has been received');
});

test('the arrow of a room leads back to what somebody was writing when they were called', async ({ city }) => {
  await lunchtime(city);
  const [mina, ba] = await Promise.all([city.open('customer', { at: '/shops/1/question' }), enter(city, 'owner')]);
  const question = screenOf(mina).getByRole('textbox');
  await question.fill('Half written');
  await say(ba, 'Which floor is it?');
  await mina.locator('ion-toast').getByRole('button', { name: 'Open' }).click();
  await expect(said(mina, 'Which floor is it?')).toBeVisible();
  await screenOf(mina).locator('ion-back-button').click();
  await expect(question).toHaveValue('Half written');
});

for (const mode of ['md', 'ios'])
  test(`the keyboard hides neither the field nor the last message, ${mode}`, async ({ city }) => {
    await lunchtime(city);
    const page = await enter(city, 'customer', `${room}?ionic:mode=${mode}`);
    const field = screenOf(page).getByRole('textbox');
    const last = screenOf(page).locator('app-chat-message-item').last().locator('.info');
    await expect(last).toBeInViewport();
    const lowest = async () => {
      const [words, entry] = await Promise.all([last.boundingBox(), field.boundingBox()]);
      return [words!.y + words!.height <= entry!.y, Math.round(entry!.y + entry!.height)] as const;
    };

    // Most browsers make the page smaller.
    await page.setViewportSize({ width: 390, height: 480 });
    await expect.poll(async () => (await lowest())[0]).toBe(true);
    expect((await lowest())[1]).toBeLessThanOrEqual(480);

    // Safari leaves it as it is and lays the keyboard over it.
    await page.setViewportSize({ width: 390, height: 844 });
    await page.evaluate(() => {
      Object.defineProperty(visualViewport, 'height', { value: 480 });
      visualViewport!.dispatchEvent(new Event('resize'));
    });
    await expect.poll(async () => (await lowest())[1]).toBeLessThanOrEqual(480);
    expect((await lowest())[0]).toBe(true);
    await expect(last).toBeInViewport();
  });

test('a question is answered and ended, and the back office can read an order’s room', async ({ city }) => {
  await lunchtime(city);
  const inquiry = '/chats/room-question/questions/901';
  const [mina, ba] = await Promise.all([enter(city, 'customer', inquiry), enter(city, 'owner', inquiry)]);
  await say(ba, 'Yes, from six o’clock on');
  await expect(said(mina, 'from six')).toBeVisible();
  await screenOf(ba).getByRole('button', { name: 'End inquiry' }).click();
  await ba.getByRole('alertdialog').getByRole('button', { name: 'Confirm' }).click();
  for (const page of [ba, mina]) {
    await expect(said(page, "I'm ending this inquiry")).toBeVisible();
    await expect(screenOf(page).getByRole('button', { name: 'End inquiry' })).toBeDisabled();
  }

  await ba.goto('/shop-manage/orders/48201');
  await screenOf(ba).getByRole('button', { name: 'Chats', exact: true }).click();
  const modal = ba.locator('app-chat-modal');
  await expect(modal.locator('app-chat-message-item', { hasText: 'Em đang tới' })).toBeVisible();
  await expect(modal.getByRole('textbox')).toHaveCount(0);
});
