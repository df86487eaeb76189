import type { Page } from '@playwright/test';

import { expect, screenOf, test } from './city';

const agree = (page: Page) => page.getByRole('alertdialog').getByRole('button', { name: 'Confirm' }).click();

const shop = { latitude: 16.0577, longitude: 108.2465 };
const door = { latitude: 16.0522, longitude: 108.2449 };

/** How far two markers are from each other on the screen. */
async function between(page: Page, ...names: [string, string]): Promise<number> {
  const boxes = names.map((name) => screenOf(page).locator(`.leaflet-marker-icon[aria-label="${name}"]`).boundingBox());
  const [a, b] = await Promise.all(boxes);
  return a && b ? Math.hypot(a.x - b.x, a.y - b.y) : Infinity;
}

test('a shop gives one order to its deliverer, one to a courier and one to an agency', async ({ city }) => {
  test.setTimeout(240_000);
  await fetch(`${city.origin}/sandbox/scene/lunchtime`, { method: 'POST' });
  const [ba, hung, linh] = await Promise.all([
    city.open('owner', { at: '/chats/room-new/orders/48202' }),
    city.open('worker', { at: '/worker-home', geolocation: shop }),
    city.open('customer2', { at: '/order' }),
  ]);
  const strip = (page: Page) => screenOf(page).locator('app-action-strip');

  await test.step('the deliverer begins to tell where he is', async () => {
    const reporting = screenOf(hung).locator('ion-toggle').first();
    await expect(reporting).not.toHaveClass(/toggle-disabled/);
    await reporting.click();
    await expect(screenOf(hung).locator('app-status-dot').first()).toHaveClass('circle-green');
  });

  await test.step('he gets an order and sets out with it', async () => {
    await strip(ba).getByRole('button', { name: 'Choose who delivers' }).click();
    const choice = ba.locator('app-shop-worker-list-modal');
    await choice.locator('.row', { hasText: 'Lê Văn Hùng' }).click();
    await choice.getByRole('button', { name: 'Assign', exact: true }).click();
    await agree(ba);
    await expect(ba.getByText('Your delivery driver has been assigned')).toBeVisible();
    await expect(choice).toHaveCount(0);

    await ba.goto('/order');
    const card = screenOf(ba).locator('app-owner-order-item').filter({ hasText: '#48202' });
    await expect(card.locator('.tags')).toContainText('Order confirmed');
    await card.locator('.button.main').click();
    await agree(ba);
    await expect(card.locator('.tags')).toContainText('Preparing');
    await hung.goto('/chats/room-new/orders/48202');
    await strip(hung).getByRole('button', { name: 'Start delivery' }).click();
    await expect(card.locator('.tags')).toContainText('On the way');
  });

  await test.step('the customer watches him come', async () => {
    await linh.goto('/chats/delivery-map/orders/48202');
    const way = () => between(linh, 'Lê Văn Hùng', 'Trần Gia Linh');
    await expect.poll(way).toBeLessThan(Infinity);
    const start = await way();
    await hung.context().setGeolocation({ latitude: 16.0535, longitude: 108.2452 });
    await expect.poll(way).toBeLessThan(start / 2);
    await hung.context().setGeolocation(door);
    await expect.poll(way).toBeLessThan(start / 4);
    await expect(screenOf(linh).locator('ion-footer')).toContainText('Lê Văn Hùng');

    await ba.goto('/shop-manage/shop-deliverers');
    await screenOf(ba).locator('.map-marker img').click();
    await expect(screenOf(ba).locator('.map-info')).toContainText('Order in process 2');
  });

  await test.step('a courier takes the next one', async () => {
    await ba.goto('/chats/room-way/orders/48201');
    await strip(ba).getByRole('button', { name: 'See more' }).click();
    await ba.getByRole('button', { name: 'Change to Lalamove delivery' }).click();
    await agree(ba);
    await strip(ba).getByRole('button', { name: 'Lalamove' }).click();
    await screenOf(ba).getByRole('button', { name: 'Call a driver' }).click();
    await agree(ba);
    await expect(screenOf(ba).locator('app-ride-view a[href^="tel:+84"]').last()).toBeVisible();
  });

  await test.step('the agency sends the same deliverer with the third', async () => {
    const job = '/chats/room-agency/delivery_orders/301';
    const minh = await city.open('agency', { at: job });
    await strip(minh).getByRole('button', { name: 'Assign delivery' }).click();
    const choice = minh.locator('app-agency-worker-list-modal');
    await choice.locator('.row', { hasText: 'Lê Văn Hùng' }).click();
    await choice.getByRole('button', { name: 'Assign', exact: true }).click();
    await agree(minh);
    await expect(choice).toHaveCount(0);

    const accept = async (rider: Page) => {
      await strip(rider).getByRole('button', { name: 'Accept delivery', exact: true }).click();
      await agree(rider);
    };
    const setOut = screenOf(minh).getByText('Delivery has started');
    await hung.goto(job);
    await accept(hung);
    await expect(setOut).toHaveCount(1);

    // The first deliverer can't go on, so the agency chooses another one.
    await strip(minh).getByRole('button', { name: 'Assign delivery' }).click();
    await choice.locator('.row', { hasText: 'Hoàng Đức Nam' }).click();
    await choice.getByRole('button', { name: 'Assign', exact: true }).click();
    await agree(minh);
    await expect(choice).toHaveCount(0);
    const nam = await city.open('neighbour4', { at: job });
    await accept(nam);
    await expect(setOut).toHaveCount(2);
    await hung.goto('/order');
    await expect(screenOf(hung).locator('app-owner-order-item').first()).toBeVisible();
    await expect(screenOf(hung).locator('app-owner-order-item').filter({ hasText: '#48205' })).toHaveCount(0);

    const completed = minh.waitForResponse(/delivery-orders\/301\/change-status/);
    await strip(minh).getByRole('button', { name: 'Complete delivery' }).click();
    await completed;
    await minh.goto('/delivery-order-detail/301');
    await expect(screenOf(minh).locator('ion-title')).toContainText('Delivery completed');
  });
});
