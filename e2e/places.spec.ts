import type { Page } from '@playwright/test';

import { expect, screenOf, test } from './city';

/** The first shop of the home tab, with its distance and delivery fee. */
const farAndFee = (page: Page) => screenOf(page).locator('app-shop-card-item').first();

const deliveryFee = (page: Page) => screenOf(page).locator('app-cart-lines dl dd').nth(-2);

test('a newcomer finds the street, moves the pin and comes back to it with two taps', async ({ city }) => {
  const page = await city.open('customer2', { at: '/shops/1', permissions: [] });
  const screen = screenOf(page);
  const dish = screen.locator('app-product-cart-item').filter({ hasText: 'Extra grilled pork' });
  await dish.locator('.corner button').last().click();
  await expect(screen.locator('app-shop-footer .count')).toHaveText('1');
  await page.goto('/cart-basic');
  await expect(deliveryFee(page)).toHaveText('15,000 ₫');

  await page.goto('/');
  const header = screen.locator('button.address');
  await expect(header).toHaveText('Please select an address');
  await header.click();
  const search = screen.getByRole('searchbox');
  await search.fill('bach dang');
  await search.press('Enter');
  await screen.getByRole('button', { name: 'Bach Dang, Hai Chau, Da Nang', exact: true }).click();
  await expect(page).toHaveURL(/delivery-location\/delivery/);
  await expect(screen.getByRole('searchbox')).toBeFocused();

  // Another point has another address, and what was typed for the first is gone.
  await screen.getByRole('searchbox').fill('Floor 1');
  await expect(screen.locator('.leaflet-tile-loaded').first()).toBeVisible();
  await screen.locator('app-map').click({ position: { x: 150, y: 120 } });
  await expect(screen.locator('ion-footer strong')).toContainText(/^\d+ .*, Hai Chau, Da Nang$/);
  await screen.getByRole('button', { name: 'Set to selected location' }).click();
  await expect(screen.getByRole('searchbox')).toHaveValue('');
  await screen.getByRole('searchbox').fill('Flat 5A');
  const address = (await screen.locator('ion-footer strong').textContent())!.trim();
  const short = address.split(',')[0];
  await screen.getByRole('button', { name: 'Confirm' }).click();

  await expect(page).toHaveURL('/');
  await expect(header).toHaveText(short);
  await expect(farAndFee(page)).toContainText('23,000 ₫');
  const there = await farAndFee(page).textContent();
  // "Back" skips the search and its map.
  await page.goBack();
  await expect(page).toHaveURL('/cart-basic');
  await page.goto('/cart-basic');
  await expect(deliveryFee(page)).toHaveText('23,000 ₫');

  // Kept under a name.
  await page.goto('/cart');
  await page.goto('/my-addresses');
  await screen.getByRole('link', { name: 'Add new address' }).click();
  await screen.getByLabel('Name').fill('Home');
  await screen.getByRole('button', { name: 'Select location' }).click();
  await screen.getByRole('button', { name: 'Flat 5A' }).first().click();
  await expect(screen.getByLabel('Detailed address')).toHaveValue('Flat 5A');
  await screen.getByRole('button', { name: 'Save' }).click();
  await page.getByRole('alertdialog').getByRole('button', { name: 'Confirm' }).click();
  await expect(screen.getByRole('button', { name: `Home ${short}` })).toBeVisible();
  // "Back" skips the form, and the search that was opened from it.
  await page.goBack();
  await expect(page).toHaveURL('/cart');

  // Somewhere else for a day, and back.
  await page.goto('/');
  await header.click();
  await screen.getByRole('button', { name: 'Da Nang', exact: true }).click();
  await expect(header).toHaveText('2 An Thuong 4');
  await expect(farAndFee(page)).not.toHaveText(there!);
  await header.click();
  await screen.getByRole('button', { name: `Home ${short}` }).click();
  await expect(header).toHaveText(short);
  await expect(farAndFee(page)).toHaveText(there!);
});

test('a refused position is said, and the map stays of use', async ({ city }) => {
  const page = await city.open('customer', { at: '/delivery-address/delivery', permissions: [] });
  const screen = screenOf(page);
  await screen.getByRole('button', { name: 'Find by current location' }).click();
  await expect(page.getByText('The current location could not be found.')).toBeVisible();
  await expect(screen.locator('ion-footer strong')).toHaveText('Please select a location');
  await expect(screen.locator('.leaflet-tile-loaded').first()).toBeVisible();

  // Without a chosen place the page asks for one.
  await screen.getByRole('button', { name: 'Set to selected location' }).click();
  await expect(page.getByText('Please set the delivery location')).toBeVisible();
  await screen.locator('app-map').click({ position: { x: 100, y: 200 } });
  await expect(screen.locator('ion-footer strong')).toContainText('Da Nang');
  await screen.getByRole('button', { name: 'Set to selected location' }).click();
  await screen.getByRole('button', { name: 'Confirm' }).click();
  await expect(page).toHaveURL('/');
});

test('a rough position shows what is near, but nothing is brought there', async ({ city }) => {
  const geolocation = { latitude: 16.0631, longitude: 108.2331, accuracy: 2000 };
  const page = await city.open('customer2', { geolocation });
  const screen = screenOf(page);
  await expect(farAndFee(page)).toContainText('1.3 Km');
  await page.goto('/shops/1');
  const dish = screen.locator('app-product-cart-item').filter({ hasText: 'Extra grilled pork' });
  await dish.locator('.corner button').last().click();
  await dish.locator('.corner button').last().click();
  await expect(screen.locator('app-shop-footer .count')).toHaveText('2');
  await page.goto('/cart-basic');
  await screen.locator('.action-bar .main').click();
  await expect(page).toHaveURL('/checkout/delivery');
  // So soon after a page has loaded, its live connection is still being made. Whoever orders then is told to try again.
  await expect(async () => {
    await screen.locator('.action-bar .main').click();
    const refusal = page.locator('ion-toast').filter({ hasText: 'A delivery address is needed' });
    await expect(refusal.first()).toBeAttached({ timeout: 3000 });
  }).toPass();

  // The map goes there, and waits for the house.
  await screen.getByRole('link', { name: 'Change' }).first().click();
  await screen.getByRole('button', { name: 'Find by current location' }).click();
  await expect(screen.locator('.leaflet-marker-icon img')).toBeVisible();
  await expect(screen.locator('ion-footer strong')).toHaveText('Please select a location');
  await screen.locator('app-map').click({ position: { x: 100, y: 200 } });
  await expect(screen.locator('ion-footer strong')).toContainText('Da Nang');
  await screen.getByRole('button', { name: 'Set to selected location' }).click();
  await screen.getByRole('button', { name: 'Confirm' }).click();
  await expect(page).toHaveURL('/checkout/delivery');
  await expect(screen.getByPlaceholder('Detailed address')).toBeVisible();
});

test('a map under the pin gives the address where it is let go, though its height changes on the way', async ({
  city,
}) => {
  const page = await city.open('customer', {
    at: '/delivery-location-native/delivery?selectedLat=16.05&selectedLng=108.24',
  });
  const footer = screenOf(page).locator('ion-footer');
  const height = () =>
    screenOf(page)
      .locator('app-map')
      .evaluate((map) => map.clientHeight);
  await screenOf(page).locator('.leaflet-tile-loaded').first().waitFor();
  await page.mouse.move(150, 200);
  await page.mouse.down();
  await page.mouse.move(170, 220, { steps: 4 });
  const before = await height();
  // As other words there do, in large text or in Thai.
  await footer.evaluate(({ style }) => (style.paddingTop = '20px'));
  await expect.poll(height).toBeLessThan(before);
  // As a keyboard does that opens; by itself Leaflet would tell the end of a move a moment later.
  await page.setViewportSize({ width: 390, height: 600 });
  await page.waitForTimeout(500);
  await page.mouse.move(230, 320, { steps: 4 });
  await expect(footer.locator('strong')).toHaveText('Moving...');
  const asked = page.waitForRequest('**/api/place/reverse?*');
  await page.mouse.up();
  await asked;
  await expect(footer.locator('strong')).toContainText('Da Nang');
});

test('the map of shops finds one by the beginning of its name', async ({ city }) => {
  const page = await city.open('customer', { at: '/category-shops?shop_category_id=0' });
  const screen = screenOf(page);
  await screen.locator('app-shop-item').first().waitFor();
  await screen.getByRole('button', { name: 'Map' }).click();
  const current = screen.locator('.leaflet-popup');
  await expect(current).toBeVisible();

  const search = screen.getByRole('searchbox');
  await search.fill('seo');
  await screen.locator('app-search-box button').filter({ hasText: 'Seoul Table' }).click();
  await expect(current).toHaveText('Seoul Table');
  await expect(page).toHaveURL(/searchText=Seoul\+?(%20)?Table/);

  // Elsewhere on the map there is nothing until the next search.
  await screen.locator('app-map').click({ position: { x: 40, y: 60 } });
  await expect(screen.locator('app-shop-item')).toHaveCount(0);
  await search.fill('zzzz');
  await search.press('Enter');
  await expect(page.getByText('No search results found')).toBeVisible();
});
