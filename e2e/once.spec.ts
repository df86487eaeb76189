import type { Locator, Page } from '@playwright/test';

import { choose, expect, field, loseAnswer, screenOf, test, type Person } from './city';

const button = (page: Page, name: string | RegExp) => screenOf(page).getByRole('button', { name, exact: true });

const voucher = { type: 'shop', shop_id: 1, name: 'Once', currency: 'VND', price: 20_000, period_day: 7 };

async function makeVoucher(origin: string) {
  const post = async (path: string, body: object, token = '') => {
    const headers = { 'content-type': 'application/json', authorization: `Bearer ${token}` };
    const answer = await fetch(`${origin}/api${path}`, { method: 'POST', headers, body: JSON.stringify(body) });
    return (await answer.json()) as { token: string };
  };
  const { token } = await post('/login', { email: 'owner@tovelo.test', password: 'tovelo1234' });
  await post('/coupons', voucher, token);
}

type Action = [what: string, as: Person, at: string, sent: string, begin: (page: Page) => Promise<void>];

/** What costs money or wakes people, up to the last tap that sends it. */
const actions: Action[] = [
  [
    'a top-up',
    'owner',
    '/shop-manage/request-points/new?selected_shop_id=1',
    'POST /api/request-points',
    async (page) => {
      await choose(page, 'Requested amount', /500,000/);
      await field(page, 'Name for deposit').fill('Ba');
      await expect(screenOf(page).getByText(/550,000/)).toBeVisible();
      await button(page, 'Top-up request').dblclick();
    },
  ],
  [
    'a voucher for a customer',
    'owner',
    '/shop-manage/send-coupon/shops/1/users/2',
    'POST /api/coupons/…/from-shop-to-users/…',
    (page) => button(page, /Once/).dblclick(),
  ],
  [
    'an advertisement',
    'owner',
    '/shop-manage/app-products?selected_shop_id=1',
    'POST /api/app-orders',
    (page) =>
      screenOf(page)
        .getByRole('listitem')
        .filter({ hasText: 'Highlight in lists' })
        .getByRole('button', { name: 'Buy' })
        .dblclick(),
  ],
  [
    'a switch',
    'owner',
    '/ceo-home',
    'PUT /api/shops/…/sales-status',
    (page) => button(page, 'Operating').first().dblclick(),
  ],
  [
    'a status',
    'manager',
    '/shop-manage/todos/101',
    'PUT /api/manage-todos/…/status/completed',
    async (page) => {
      await screenOf(page).getByPlaceholder('Enter what was done').fill('Done');
      await button(page, 'Completed').dblclick();
    },
  ],
];

const pathOf = (url: string) => new URL(url).pathname.replace(/\/\d+(?=\/|$)/g, '/…');

function requestsOf(page: Page): string[] {
  const sent: string[] = [];
  page.on('request', (request) => {
    if (!['GET', 'OPTIONS'].includes(request.method())) sent.push(`${request.method()} ${pathOf(request.url())}`);
  });
  return sent;
}

/** Like a key that is held down, or a trembling finger. */
async function pressOnAndOn(page: Page, on: Locator) {
  await on.evaluate(async (button: HTMLElement) => {
    for (let i = 0; i < 30; i++) {
      button.click();
      await new Promise((go) => setTimeout(go, 15));
    }
  });
  await page.waitForTimeout(300);
}

for (const [what, as, at, request, begin] of actions) {
  test(`${what} is sent once, however often it is confirmed`, async ({ city }) => {
    await makeVoucher(city.origin);
    const page = await city.open(as, { at });
    const sent = requestsOf(page);
    await begin(page);
    const answer = page.getByRole('alertdialog').getByRole('button', { name: 'Confirm' });
    await expect(answer).toHaveCount(1);
    await pressOnAndOn(page, answer);
    expect(sent.filter((one) => one === request)).toHaveLength(1);
  });
}

const made: [what: string, at: string, sent: string, fill: (page: Page) => Promise<void>][] = [
  [
    'a voucher',
    '/shop-manage/shop-coupons/new?selected_shop_id=1',
    'POST /api/coupons',
    async (page) => {
      await field(page, 'Period of use').fill('7');
      await choose(page, 'Amount', /20,000/);
    },
  ],
  ['a menu', '/shop-manage/shops/1/product-categories/new', 'POST /api/product-categories', () => Promise.resolve()],
];

for (const [what, at, request, fill] of made) {
  test(`${what} is made once, however often it is saved while its page leaves`, async ({ city }) => {
    const page = await city.open('owner', { at });
    const sent = requestsOf(page);
    await screenOf(page).getByLabel('Name').first().fill('Once');
    await fill(page);
    await pressOnAndOn(page, button(page, 'Save'));
    await expect(page).not.toHaveURL(/new/);
    expect(sent.filter((one) => one === request)).toHaveLength(1);
  });
}

test('a dish goes into the cart once by a double tap, also while its window closes', async ({ city }) => {
  const page = await city.open('customer', { at: '/products/1000/shop/1' });
  await button(page, 'Add to cart').click();
  await pressOnAndOn(page, page.locator('app-product-modal footer .main:enabled'));
  const count = screenOf(page).locator('app-header-cart .count-badge');
  await expect(count).toHaveText('1');

  // One without options has no window.
  await page.goto('/products/1003/shop/1');
  await expect(button(page, 'Add to cart')).toBeEnabled();
  await button(page, 'Add to cart').evaluate(async (add: HTMLElement) => {
    for (const ms of [150, 300]) {
      add.click();
      await new Promise((go) => setTimeout(go, ms));
    }
  });
  await expect(count).toHaveText('2');
});

test('an order moves on for everybody although the answer to a step was lost', async ({ city }) => {
  city.forgive('net::ERR_CONNECTION_RESET PUT /api/orders/…/change-status/…');
  await fetch(`${city.origin}/sandbox/scene/lunchtime`, { method: 'POST' });
  const customer = await city.open('customer', { at: '/order' });
  const followed = screenOf(customer).locator('app-user-process-order-item');
  await expect(followed).toHaveCount(2);
  const page = await city.open('owner', { at: '/order' });
  await loseAnswer(page, '**/change-status/6');
  const card = screenOf(page).locator('app-owner-order-item').filter({ hasText: '#48203' });
  for (let step = 0; step < 2; step++) {
    await card.locator('.button.main').click();
    await page.getByRole('alertdialog').getByRole('button', { name: 'Confirm' }).click();
    await expect(page.getByRole('alertdialog')).toHaveCount(0);
  }
  await expect(card).toHaveCount(0);
  await expect(followed).toHaveCount(1);
});

test('a top-up without an answer says so', async ({ city }) => {
  city.forgive('net::ERR_CONNECTION_RESET POST /api/request-points');
  const [, , at, , begin] = actions[0];
  const page = await city.open('owner', { at });
  await loseAnswer(page, '**/api/request-points');
  await begin(page);
  await page.getByRole('alertdialog').getByRole('button', { name: 'Confirm' }).click();
  await expect(page.locator('ion-toast')).toContainText('It may already be done');
  await expect(page).toHaveURL('/shop-manage/request-points');
});

test('a deposit that was confirmed without an answer isn’t offered again, nor listed as waiting', async ({ city }) => {
  city.forgive('net::ERR_CONNECTION_RESET PUT /api/request-points-approve/…');
  const page = await city.open('manager', { at: '/shop-manage/request-points' });
  const first = screenOf(page).getByRole('article').first();
  await expect(first).toContainText('Waiting');
  await first.getByRole('link').click();
  await loseAnswer(page, '**/request-points-approve/**');
  await button(page, 'Confirm payment').click();
  await page.getByRole('alertdialog').getByRole('button', { name: 'Confirm' }).click();
  await expect(button(page, 'Undo approval')).toBeVisible();
  await expect(button(page, 'Confirm payment')).toHaveCount(0);
  await page.goBack();
  await expect(first).toContainText('Done');
});

test('people who go back before a voucher is stored stay where they are', async ({ city }) => {
  const page = await city.open('owner', { at: '/shop-manage/send-coupon/shops/1/users/2' });
  await screenOf(page).locator('a[href="/shop-manage/shop-coupons"]').first().click();
  await expect(page).toHaveURL('/shop-manage/shop-coupons');
  await screenOf(page).locator('a[href="/shop-manage/shop-coupons/new"]').first().click();
  await screenOf(page).getByLabel('Name').first().fill('Once');
  await field(page, 'Period of use').fill('7');
  await choose(page, 'Store', /./);
  await choose(page, 'Amount', /20,000/);
  let answer = () => {};
  const answered = new Promise<void>((resolve) => (answer = resolve));
  await page.route('**/api/coupons', (route) => answered.then(() => route.continue()));
  await button(page, 'Save').click();
  await expect(page.locator('ion-loading')).toBeVisible();
  await page.evaluate(() => history.back());
  await expect(page.locator('app-shop-coupon')).toHaveCount(0);
  answer();
  await expect(screenOf(page).getByText('Once', { exact: true })).toBeVisible();
  await page.waitForTimeout(500);
  await expect(page).toHaveURL('/shop-manage/shop-coupons');
});
