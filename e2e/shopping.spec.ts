import { confirm, expect, screenOf, test, told } from './city';

const words = {
  en: {
    noodles: 'Noodles',
    dish: 'Bún chả Hà Nội',
    side: 'Extra grilled pork',
    add: 'Add to cart',
    like: 'Favorite',
    foreign: 'Your cart can only hold items from one store',
    cancel: 'Cancel',
  },
  ko: {
    noodles: '국수',
    dish: '하노이 분짜',
    side: '숯불 돼지고기 추가',
    add: '장바구니 담기',
    like: '찜',
    foreign: '장바구니에는 같은 가게의 메뉴만 담을 수 있습니다',
    cancel: '취소',
  },
};

for (const lang of ['en', 'ko'] as const) {
  test(`lunch from one shop comes to the right amount (${lang})`, async ({ city }) => {
    const say = words[lang];
    const page = await city.open('customer', { lang });
    const screen = screenOf(page);
    const dish = (name: string) => screen.locator('app-product-cart-item').filter({ hasText: name });

    await screen.getByRole('link', { name: say.noodles }).first().click();
    await screen.locator('app-shop-item a[href="/shops/1"]').click();
    await expect(page).toHaveURL('/shops/1');
    await screen.getByRole('button', { name: say.like }).click();
    await expect(screen.getByRole('button', { name: say.like })).toHaveAttribute('aria-pressed', 'true');

    // A dish with options begins with the first of its required ones.
    await dish(say.dish).locator('.open').click();
    await expect(screen.getByRole('radio').first()).toBeChecked();
    // "Back" closes the dish, not the shop.
    await Promise.race([page.goBack(), expect(page.locator('app-product-modal')).toHaveCount(0)]);
    await expect(page).toHaveURL('/shops/1');
    await dish(say.dish).locator('.open').click();
    await expect(screen.getByRole('radio').first()).toBeChecked();
    await screen.getByRole('checkbox').first().check();
    await screen.locator('footer').getByRole('button', { name: say.add }).click();
    await expect(dish(say.dish).locator('.held')).toHaveText('1');

    // Two fast taps are two pieces.
    await dish(say.side).locator('.corner button').last().click();
    await dish(say.side).locator('.corner button').last().click();
    await expect(screen.locator('app-shop-footer .count')).toHaveText('3');

    // Another shop's dish asks first, and "no" leaves the cart alone.
    await page.goto('/shops/4');
    await screen.locator('app-product-cart-item .corner button').first().click();
    await page.locator('app-product-modal footer').getByRole('button', { name: say.add }).click();
    const question = page.getByRole('alertdialog', { name: say.foreign });
    await question.getByRole('button', { name: say.cancel }).click();
    await expect(question).toBeHidden();

    await page.goto('/cart-basic');
    await expect(screen.locator('app-cart-lines .lines li')).toHaveCount(2);
    const amounts = screen.locator('app-cart-lines dl dd');
    // Noodles 75,000 with more meat 25,000, and pork 45,000 twice; from 150,000 on the shop takes off a tenth.
    await expect(amounts).toHaveText(['190,000 ₫', '-19,000 ₫', '15,000 ₫', '186,000 ₫']);
  });
}

for (const [scene, what] of [
  ['as-text', 'writes amounts and flags as text'],
  ['sparse', 'leaves out whatever is empty'],
  ['bare', 'tells no more than it promises'],
]) {
  test(`from the shop to the review, with a backend that ${what}`, async ({ city }) => {
    // Two phones, and an order that goes all its way.
    test.slow();
    await fetch(`${city.origin}/sandbox/scene/${scene}`, { method: 'POST' });
    const [page, owner] = [await city.open('customer', { at: '/shops/1' }), await city.open('owner', { at: '/order' })];
    const screen = screenOf(page);
    await screen.getByRole('tab', { name: 'Reviews' }).click();
    await expect(screen.getByRole('link', { name: 'View all' })).toBeVisible();
    await screen.getByRole('tab', { name: 'Menu' }).click();
    await screen.locator('app-product-cart-item').filter({ hasText: words.en.dish }).locator('.open').click();
    await screen.getByRole('checkbox').first().check();
    const add = screen.locator('footer').getByRole('button', { name: words.en.add });
    await expect(add).toContainText('97,500');
    await add.click();
    await expect(screen.locator('app-shop-footer .count')).toHaveText('1');
    await expect(screen.locator('app-shop-footer')).toContainText('Delivery now available');

    await page.goto('/cart-basic');
    await expect(screen.locator('app-cart-lines dl dd').last()).toHaveText('115,000 ₫');
    const go = screen.locator('.action-bar .main');
    await go.click();
    await expect(page).toHaveURL('/checkout/delivery');
    await expect(go).toContainText('115,000');
    await screen.getByPlaceholder('Detailed address').fill('Floor 3');
    await go.click();
    await confirm(page);
    await expect(page).toHaveURL('/order');
    await expect(screen.locator('app-user-process-order-item')).toContainText('115,000');

    const card = screenOf(owner).locator('app-owner-order-item');
    await expect(card).toContainText(words.en.dish);
    for (const status of ['Order confirmed', 'Preparing', 'On the way', 'Arrival', '']) {
      await card.locator('.button.main').click();
      await confirm(owner);
      if (status) await expect(card.locator('.tags')).toContainText(status);
    }
    await expect(card).toHaveCount(0);

    await page.goto('/my-orders');
    const had = screen.locator('app-user-order-item').first();
    await expect(had).toContainText('115,000');
    await had.getByRole('button', { name: 'Write review' }).click();
    const editor = page.locator('app-comment-save-modal');
    await editor.getByRole('textbox').first().fill('Crisp rolls again!');
    await editor.getByRole('button', { name: 'Done' }).click();
    await confirm(page);
    await expect(editor).toHaveCount(0);
    await page.goto('/shops/1/reviews?sort_name=resent');
    await expect(screen.locator('app-review-user-item').first()).toContainText('Crisp rolls again!');
  });
}

test('a shop opened by its link keeps its name, and its first dishes are in sight', async ({ city }) => {
  const page = await city.open(undefined, { at: '/shops/1', viewport: { width: 390, height: 844 }, isMobile: true });
  // Waits until the whole app has started.
  await page.waitForLoadState('networkidle');
  await expect(page).toHaveTitle('Tovelo Bún Chả Cô Ba');
  await expect(page.locator('meta[property="og:title"]')).toHaveAttribute('content', 'Tovelo Bún Chả Cô Ba');
  const dishes = screenOf(page).locator('app-product-cart-item');
  expect((await dishes.first().boundingBox())!.y).toBeLessThan(530);
  await expect(dishes.nth(2)).toBeInViewport();
});

test('a shop page under another one rests, and shows on return what its owner has changed', async ({ city }) => {
  const page = await city.open('owner');
  const screen = screenOf(page);
  // Most browsers can't play streams by themselves: the app does.
  await page.addInitScript(() => (HTMLMediaElement.prototype.canPlayType = () => ''));
  let answer = () => {};
  const asked = new Promise<void>((resolve) => (answer = resolve));
  await page.route('**/shop-page/1/index*', (route) => asked.then(() => route.continue()));
  await page.goto('/shops/1/action/event_pop');
  await screen.getByRole('link', { name: 'Search', exact: true }).click();
  await expect(page).toHaveURL(/search-products/);
  const taken = page.waitForRequest('**/tracking-views-store-view/shop');
  answer();
  await taken;
  await page.waitForTimeout(1000);
  await expect(page.locator('ion-modal')).toHaveCount(0);
  await expect(page).not.toHaveTitle(/Bún Chả/);

  await page.goBack();
  await expect(page).toHaveTitle('Tovelo Bún Chả Cô Ba');
  const film = page.locator('app-shop video');
  const isPaused = () => film.evaluate((video: HTMLVideoElement) => video.paused);
  await expect.poll(isPaused).toBe(false);
  await screen.getByRole('link', { name: 'Search', exact: true }).click();
  await expect.poll(isPaused).toBe(true);
  await film.evaluate((video: HTMLVideoElement) => (video.currentTime = video.duration - 0.2));
  await page.waitForTimeout(1500);
  expect(await isPaused()).toBe(true);

  await page.goBack();
  const dish = page.locator('app-shop app-product-cart-item').filter({ hasText: 'Extra grilled pork' });
  await dish.locator('.open').click();
  await page.locator('app-product-modal').getByRole('button', { name: 'Change' }).click();
  await screen.getByRole('textbox', { name: 'Price (Required)' }).fill('41000');
  await screen.getByRole('button', { name: 'Save', exact: true }).click();
  await told(page, 'Change completed');
  await page.goBack();
  await expect(dish).toContainText('41,000 ₫');
});

test('a cart that is too small for a delivery says so and leads back', async ({ city }) => {
  const page = await city.open('customer', { at: '/shops/1' });
  const screen = screenOf(page);
  const dish = screen.locator('app-product-cart-item').filter({ hasText: 'Extra grilled pork' });
  await dish.getByRole('button', { name: 'Add to cart' }).click();
  await expect(dish.locator('app-button-quantity')).toBeVisible();
  await page.goto('/cart-basic');
  await expect(screen.locator('app-cart-checkout')).toContainText('Add 35,000 ₫ more for delivery');
  await screen.getByRole('button', { name: /Delivery 60,000/ }).click();
  await page.getByRole('button', { name: 'Go add to cart' }).click();
  await expect(page).toHaveURL('/shops/1');
});

test('a mart shows its goods by tabs, and each tab stays as it was left', async ({ city }) => {
  const page = await city.open('customer', { at: '/shops/36' });
  const screen = screenOf(page);
  const goods = screen.locator('app-product-row-item button.cut-2');
  await expect(screen.getByRole('heading', { name: 'Bought most' })).toBeVisible();
  await screen.getByRole('button', { name: 'Snacks' }).click();
  await expect(goods.first()).toBeInViewport();
  const snack = await goods.first().textContent();

  await screen.getByRole('button', { name: 'On sale', exact: true }).click();
  await expect(screen.getByRole('heading', { name: 'Bought most' })).toBeHidden();
  const lowered = screen.locator('app-product-row-item s');
  await expect(lowered.first()).toBeVisible();
  await expect(goods).toHaveCount(await lowered.count());
  await screen.locator('app-product-row-item').getByRole('button', { name: 'Add to cart' }).first().click();
  await expect(screen.locator('app-shop-footer .count')).toHaveText('1');

  await screen.getByRole('button', { name: 'Home', exact: true }).click();
  await expect(goods.first()).toHaveText(snack!);
  await expect(goods.first()).toBeInViewport();

  await screen.getByRole('button', { name: 'Event', exact: true }).last().click();
  await expect(page).toHaveURL('/promotions/2/shop-36');
  await expect(screen.getByRole('button', { name: 'Get the voucher' })).toBeVisible();
});

test('a long menu keeps each dish with its own quantity', async ({ city }) => {
  const page = await city.open('customer', { at: '/shops/35' });
  const screen = screenOf(page);
  const rows = screen.locator('app-product-cart-item');
  const stepper = rows.locator('app-button-quantity');
  await rows.first().getByRole('button', { name: 'Add to cart' }).click();
  await expect(stepper).toHaveCount(1);
  const chosen = await rows.first().locator('strong').textContent();

  // The last part of the menu is 600 rows away, in rows that have been others before.
  const chips = screen.locator('app-menu-list nav button');
  await chips.last().click();
  const end = screen.getByRole('heading', { name: (await chips.last().textContent())!.trim() });
  await expect(end).toBeInViewport();
  await expect(stepper).toHaveCount(0);
  const names = await rows.locator('strong').allTextContents();
  expect(new Set(names).size).toBe(names.length);

  await chips.first().click();
  await expect(rows.filter({ has: page.locator('app-button-quantity') }).locator('strong')).toHaveText(chosen!);
});
