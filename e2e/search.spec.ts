import { expect, screenOf, test } from './city';

test('a visitor finds a dish without its accents, and more of it in its shop', async ({ city }) => {
  const page = await city.open();
  const screen = screenOf(page);
  const field = screen.getByRole('searchbox');
  await screen.getByRole('link', { name: 'Search for stores, menu, items' }).click();
  await expect(page.locator('app-integrated-search input')).toBeFocused();
  // Where to look is known once the phone has been located.
  await expect(screen.getByText('27 Ngo Thi Si')).toBeVisible();
  await field.pressSequentially('bun ch');
  await expect(screen.locator('app-search-box').getByRole('button', { name: 'Bún Chả Cô Ba' })).toBeVisible();
  await field.pressSequentially('a');
  let answer = () => {};
  const isCancelled = new Promise<void>((resolve) => (answer = resolve));
  await page.route('**/api/search?*', (route) => isCancelled.then(() => route.continue()), { times: 1 });
  // The search takes the whole text at once, unlike the suggestions, which wait for a pause.
  await field.press('Enter');
  await expect(page).toHaveURL(/searchText=bun(%20|\+)cha&/);
  await field.fill('bun');
  await screen.getByRole('button', { name: 'Cancel' }).click();
  await expect(field).toHaveValue('bun cha');
  answer();
  await expect(screen.getByText('Bún chả Hà Nội')).toBeVisible();

  await field.click();
  await screen.locator('ion-searchbar .searchbar-clear-button').click();
  await expect(field).toHaveValue('');
  await screen.getByRole('tab', { name: 'Menu' }).click();
  await expect(field).toHaveValue('bun cha');
  const dishes = screen.locator('app-product-item strong');
  await expect(dishes.first()).toHaveText(/bún chả/i);
  await screen.getByRole('button', { name: 'Best match' }).click();
  await page.getByRole('button', { name: 'Lowest price' }).click();
  await expect(screen.getByRole('button', { name: 'Lowest price' })).toBeEnabled();
  await expect(screen.locator('app-product-item .line b').nth(2)).toBeVisible();
  await field.clear();
  await screen.getByRole('button', { name: 'Reset' }).click();
  await expect(field).toHaveValue('bun cha');
  await expect(screen.getByRole('button', { name: 'Best match' })).toBeEnabled();

  await screen.getByRole('tab', { name: 'Store' }).click();
  await screen.locator('app-shop-item a[href="/shops/1"]').click();
  await expect(page).toHaveURL('/shops/1');
  await screen.getByRole('link', { name: 'Search', exact: true }).click();
  await expect(page.locator('app-search-products input')).toBeFocused();
  await field.pressSequentially('porc');
  await field.press('Enter');
  await expect(screen.getByText("'porc'")).toBeVisible();
  // During the search a cover lies over the field.
  await expect(page.locator('ion-loading')).toHaveCount(0);
  await field.fill('grilled pork');
  await screen.locator('app-search-box button').filter({ hasText: 'Extra grilled pork' }).click();
  await expect(screen.getByText('Total 1 products')).toBeVisible();
  await expect(screen.locator('app-product-cart-item strong')).toHaveText(['Extra grilled pork']);
  await screen.getByRole('button', { name: 'Rolls' }).click();
  await expect(field).toHaveValue('');
  await expect(page).toHaveURL(/categoryId=\d{2,}/);

  // The way back leads through what was found to the words that were looked for.
  await page.goBack();
  await page.goBack();
  await expect(screen.getByRole('tab', { name: 'Store' })).toHaveAttribute('aria-selected', 'true');
  await page.goBack();
  await expect(screen.getByRole('button', { name: 'bun cha', exact: true })).toBeVisible();
});
