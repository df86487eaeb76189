import { expect, screenOf, signIn, test } from './city';

// With a mouse, the end of a row is reached by its scrollbar, which the browser would hide from a test.
test.use({ launchOptions: { executablePath: process.env['CHROMIUM'], ignoreDefaultArgs: ['--hide-scrollbars'] } });

test('an owner at a large monitor reaches the last dish and, with the mouse, the last category', async ({ city }) => {
  const token = String((await signIn(city.origin, 'owner'))['tovelo:token']);
  const ask = (path: string, body?: object) =>
    fetch(`${city.origin}/api${path}`, {
      method: body ? 'POST' : 'GET',
      headers: { authorization: `Bearer ${token}`, 'content-type': 'application/json' },
      body: JSON.stringify(body),
    }).then((answer) => answer.json() as Promise<{ total: number }>);
  for (let i = 1; i <= 50; i++) await ask('/product-categories', { shop_id: 1, name: `Season ${i}` });
  const { total } = await ask('/shops/1/simple-product-page');

  const viewport = { width: 2560, height: 1300 };
  const owner = await city.open('owner', { at: '/shop-manage/shops/1/products', viewport, hasTouch: false });
  const dishes = screenOf(owner).locator('app-product-save-item');
  await expect(async () => {
    await owner.mouse.move(1280, 900);
    await owner.mouse.wheel(0, 2000);
    await expect(dishes).toHaveCount(total, { timeout: 500 });
    await expect(dishes.last()).toBeInViewport({ timeout: 500 });
  }).toPass();

  const last = screenOf(owner).locator('.chip-row button').last();
  await expect(last).not.toBeInViewport();
  // The page may still be moving from the wheel: then the first try misses the bar.
  await expect(async () => {
    const row = (await screenOf(owner).locator('.chip-row').boundingBox())!;
    const bar = row.y + row.height - 3;
    await owner.mouse.move(row.x + 40, bar);
    await owner.mouse.down();
    await owner.mouse.move(row.x + row.width, bar, { steps: 5 });
    await owner.mouse.up();
    await expect(last).toBeInViewport({ ratio: 1, timeout: 1000 });
  }).toPass();
  await last.click();
  const category = screenOf(owner).getByRole('region', { name: 'Category information' });
  await category.getByRole('link', { name: 'Change' }).click();
  await expect(owner).toHaveURL(/product-categories\/\d+$/);
});
