import type { Route } from '@playwright/test';

import { confirm, expect, field, press, screenOf, signIn, test, told } from './city';

test('a newcomer signs up and signs in', async ({ city }) => {
  const page = await city.open(undefined, { at: '/myinfo' });
  const screen = screenOf(page);
  await expect(screen.getByRole('button', { name: /^Current version \d/ })).toBeVisible();
  await page.goto('/order');
  await screen.getByRole('link', { name: 'Sign in' }).click();
  await screen.getByRole('link', { name: 'Sign up', exact: true }).click();

  await screen.getByLabel('E-mail (ID)').fill('linh@example.com');
  await screen.getByLabel('Name').fill('Linh');
  await screen.getByLabel('Password', { exact: true }).fill('Noodles#');
  await screen.getByLabel('Confirm password').fill('Noodles#1');
  await expect(page.getByText('Must contain number')).toBeVisible();
  await screen.getByLabel('Password', { exact: true }).fill('Noodles#1');
  const signUp = screen.getByRole('button', { name: 'Sign up for membership' });
  await expect(signUp).toBeDisabled();
  await screen.getByRole('checkbox', { name: 'Agree to the Terms of Service' }).click();
  await screen.getByLabel('Yes, I agree to all').check();
  await screen.getByLabel('Consent to promotional').uncheck();
  await screen.getByRole('button', { name: 'Confirm', exact: true }).click();
  await signUp.click();

  await expect(page.getByText('Registration completed')).toBeVisible();
  await expect(screen.getByLabel('E-mail', { exact: true })).toHaveValue('linh@example.com');
  await screen.getByLabel('Password', { exact: true }).fill('Noodles#1');
  await screen.getByRole('button', { name: 'Sign in', exact: true }).click();
  // Signing in leads back to the page that asked for it, and "back" from there to the one before.
  await expect(page).toHaveURL('/order');
  await expect(page.getByText('no order in progress')).toBeVisible();
  await page.goBack();
  await expect(page).toHaveURL('/myinfo');
  await expect(page.getByText('Linh')).toBeVisible();
});

test('a visitor who looks for their addresses signs in on the way, and "back" leads on from there', async ({
  city,
}) => {
  const page = await city.open(undefined, { at: '/delivery-address/delivery' });
  await press(page, 'My address');
  await field(page, 'E-mail').fill('customer@tovelo.test');
  await field(page, 'Password').fill('tovelo1234');
  await press(page, 'Sign in');
  await expect(screenOf(page).getByRole('link', { name: 'Add new address' })).toBeVisible();
  await page.goBack();
  await expect(page).toHaveURL('/delivery-address/delivery');
  await expect(screenOf(page).getByText('12 An Thuong 4')).toBeVisible();
});

test('a link that asks for a sign-in leads on to its page', async ({ city }) => {
  const page = await city.open(undefined, { at: '/shop-manage/orders?from=chat' });
  await expect(page).toHaveURL('/session/login');
  await field(page, 'E-mail').fill('owner@tovelo.test');
  await field(page, 'Password').fill('tovelo1234');
  await press(page, 'Sign in');
  await expect(page).toHaveURL('/shop-manage/orders?from=chat');
});

test('a code on the phone opens one of two accounts, though its clock is ten minutes fast', async ({ city }) => {
  const page = await city.open(undefined, { at: '/robots.txt' });
  await page.clock.install({ time: Date.now() + 600_000 });
  await page.goto('/session/login');
  const screen = screenOf(page);
  await screen.getByRole('button', { name: 'Sign in with mobile number' }).click();
  await screen.getByLabel('Country code').selectOption('Vietnam (+84)');
  await screen.getByLabel('Phone number').fill('0905112203');
  await screen.getByRole('button', { name: 'Message (SMS)' }).click();
  await expect(page.getByText('+84 90 511 2203')).toBeVisible();
  await page.getByRole('alertdialog').getByRole('button', { name: 'Confirm' }).click();

  await expect(screen.getByRole('button', { name: 'Message (SMS)' })).toBeDisabled();
  await expect(screen.getByText(/^2:5\d$/)).toBeVisible();
  const code = screen.getByLabel('authentication number');
  await expect(code).toBeFocused();
  await code.press('Enter');
  await code.fill('123456');
  await screen.getByRole('button', { name: 'Verify' }).click();
  await expect(screen.getByText('neighbour1@tovelo.test')).toBeVisible();
  await screen.getByRole('button', { name: 'owner@tovelo.test' }).click();
  await expect(page).toHaveURL('/myinfo');
  await expect(page.getByText('Nguyễn Thị Ba')).toBeVisible();
  // Modal and spinner close at the same time: screen readers must find the page again.
  await expect(page.getByRole('link', { name: 'My address' })).toBeVisible();
});

test('deleting the account shows a single message', async ({ city }) => {
  city.forgive('401 POST /api/logout');
  const page = await city.open('customer2', { at: '/profile' });
  await page.waitForLoadState('networkidle');
  await page.getByRole('button', { name: 'Delete account' }).click();
  const question = page.getByRole('alertdialog');
  await question.getByRole('textbox').fill('delete me');
  await question.getByRole('button', { name: 'Delete account' }).click();
  await expect(page.getByText('successfully deleted')).toBeVisible();
  await expect(page).toHaveURL('/myinfo');
  await expect(page.locator('ion-toast')).toHaveCount(1);
  await expect(screenOf(page).getByRole('link', { name: 'Sign in' })).toBeVisible();
});

test('switches work before the settings are there, are saved in turn, and go back when they are refused', async ({
  city,
}) => {
  city.forgive('500 PUT /api/users/my/settings');
  const page = await city.open('customer', { at: '/myinfo' });
  let arrive = () => {};
  const late = new Promise<void>((resolve) => (arrive = resolve));
  await page.route('**/api/users/my/settings', async (route) => {
    if (route.request().method() === 'GET') await late;
    await route.continue();
  });
  await screenOf(page).getByRole('link', { name: 'Settings' }).first().click();
  const notices = page.getByRole('switch', { name: 'Notice', exact: true });
  const saved = page.waitForRequest((request) => request.method() === 'PUT' && !request.postDataJSON().is_coupon);
  await notices.press('Space');
  await page.getByRole('switch', { name: 'Get voucher', exact: true }).click();
  const answered = page.waitForResponse('**/api/users/my/settings');
  arrive();
  await answered;
  await expect(notices).not.toBeChecked();
  expect((await saved).postDataJSON()).toMatchObject({ is_notice: false, is_promotion: true });
  await expect(notices).not.toBeChecked();

  await page.route('**/api/users/my/settings', (route) =>
    route.request().method() === 'PUT' ? route.fulfill({ status: 500, json: {} }) : route.continue(),
  );
  const events = page.getByRole('switch', { name: 'Event', exact: true });
  await events.click();
  await expect(page.locator('ion-toast')).toBeVisible();
  await expect(events).toBeChecked();
  await expect(notices).not.toBeChecked();
});

test('a new picture shows in My Info at once, and an older name of a time zone is understood', async ({ city }) => {
  const page = await city.open('customer', { at: '/myinfo', timezoneId: 'Asia/Saigon' });
  const face = page.locator('app-myinfo .account img');
  const before = await face.getAttribute('src');
  await page.locator('app-myinfo .account').click();
  await screenOf(page).getByRole('button', { name: 'Change photo' }).click();
  await screenOf(page).locator('app-file-upload li').getByRole('button').last().click();
  const buffer = await page.screenshot({ clip: { x: 0, y: 0, width: 60, height: 60 } });
  await screenOf(page).locator('input[type=file]').setInputFiles({ name: 'me.png', mimeType: 'image/png', buffer });
  await expect(screenOf(page).locator('app-file-upload li img')).toHaveAttribute('src', /uploads/);
  await screenOf(page).getByRole('button', { name: 'Confirm' }).click();
  await page.locator('ion-alert').getByRole('button', { name: 'Confirm' }).click();
  await expect(page.locator('app-profile .avatar img')).toHaveAttribute('src', /uploads/);
  // While an overlay is still closing, "back" would only close that.
  await expect(page.locator('ion-modal, ion-alert')).toHaveCount(0);
  await page.goBack();
  await expect(face).toHaveAttribute('src', /uploads/);
  expect(await face.getAttribute('src')).not.toBe(before);

  await screenOf(page).getByRole('link', { name: 'Settings' }).first().click();
  await expect(screenOf(page).locator('option:checked', { hasText: 'Vietnam' })).toBeAttached();
});

test('a name that is saved after its window was closed shows at once', async ({ city }) => {
  const page = await city.open('customer', { at: '/profile' });
  const screen = screenOf(page);
  let arrive = () => {};
  const late = new Promise<void>((resolve) => (arrive = resolve));
  await page.route('**/api/users/*/profile', async (route) => {
    await late;
    await route.continue();
  });
  await screen.getByRole('button', { name: /^Name/ }).click();
  const question = page.locator('ion-modal');
  await question.getByRole('textbox').fill('Mina Park');
  await question.getByRole('button', { name: 'Confirm' }).click();
  await page.getByRole('alertdialog').getByRole('button', { name: 'Confirm' }).click();
  await question.getByRole('button', { name: 'Close' }).click();
  await expect(question).toHaveCount(0);
  arrive();
  await expect(screen.getByText('Mina Park')).toBeVisible();
});

test('a legal text with styles of its own covers nothing else', async ({ city }) => {
  const page = await city.open(undefined, { at: '/myinfo' });
  const cover = 'position: fixed; inset: -999px; z-index: 99999; background: red; transform: scale(9)';
  const body = JSON.stringify(`<h1>Terms</h1><p class="ion-page" style="${cover}">Sign in again</p>`);
  await page.route('**/api/policies/terms', (route) => route.fulfill({ body, contentType: 'application/json' }));
  await page.goto('/policy/terms');
  await expect(page.getByText('Sign in again')).toBeAttached();
  await page.getByRole('banner').getByRole('button').first().click();
  await expect(page).not.toHaveURL('/policy/terms');
});

test('a wrong password says so and can be mended', async ({ city }) => {
  city.forgive('422 POST /api/login');
  const page = await city.open(undefined, { at: '/session/login' });
  const screen = screenOf(page);
  await screen.getByLabel('E-mail').fill('customer@tovelo.test');
  await screen.getByLabel('Password', { exact: true }).fill('tovelo');
  await screen.getByRole('button', { name: 'Sign in', exact: true }).click();
  await expect(screen.getByText('Please check your ID or password')).toBeVisible();
  // The cover takes the focus once more as it goes.
  await expect(page.locator('ion-loading')).toHaveCount(0);

  await screen.getByLabel('Password', { exact: true }).fill('tovelo1234');
  await expect(screen.getByText('Please check your ID or password')).toBeHidden();
  await screen.getByLabel('Password', { exact: true }).press('Enter');
  await expect(page).toHaveURL('/myinfo');
  await expect(page.getByText('Mina Park')).toBeVisible();
});

test('a voucher from a link waits in its field while a visitor signs in, or doesn’t', async ({ city }) => {
  const page = await city.open(undefined, { at: '/my-coupons?code=BEACH' });
  const screen = screenOf(page);
  await expect(page).toHaveURL('/session/login');
  await page.goBack();
  await expect(screen.getByText('No voucher available')).toBeVisible();
  await expect(screen.getByRole('searchbox')).toHaveValue('BEACH');
  await press(page, 'Add');
  await field(page, 'E-mail').fill('customer@tovelo.test');
  await field(page, 'Password').fill('tovelo1234');
  await press(page, 'Sign in');
  await expect(screen.getByText('First order voucher').first()).toBeVisible();
  await expect(screen.getByRole('searchbox')).toHaveValue('BEACH');
});

test('a realtime database that refuses does not lock the page', async ({ city }) => {
  const signIn = '/identitytoolkit.googleapis.com/v1/accounts:signInWithCustomToken';
  city.forgive(`400 POST ${signIn}`);
  const page = await city.open(undefined, { at: '/session/login' });
  const screen = screenOf(page);
  // Waits for the start-up, which would sign in as well if it found a user.
  await page.waitForLoadState('networkidle');
  await page.route(`**${signIn}*`, (route) => route.fulfill({ status: 400, json: { error: { message: 'BROKEN' } } }));
  await screen.getByLabel('E-mail').fill('customer@tovelo.test');
  await screen.getByLabel('Password', { exact: true }).fill('tovelo1234');
  await screen.getByRole('button', { name: 'Sign in', exact: true }).click();
  await page.getByRole('alertdialog').waitFor();
  await page.getByRole('alertdialog').getByRole('button', { name: 'Cancel' }).click();
  await expect(page).toHaveURL('/session/login');

  await page.unroute(`**${signIn}*`);
  await screen.getByRole('button', { name: 'Sign in', exact: true }).click();
  await expect(page).toHaveURL('/myinfo');
});

test('a late sign-in still leads to the next page, also with a sheet open', async ({ city }) => {
  const signIn = '/identitytoolkit.googleapis.com/v1/accounts:signInWithCustomToken';
  city.forgive(`400 POST ${signIn}`);
  const page = await city.open();
  // As in Safari before 26.2, where the sheet gets a place of its own in the history.
  await page.addInitScript(() => delete (window as { navigation?: unknown }).navigation);
  await page.goto('/order');
  await screenOf(page).getByRole('link', { name: 'Sign in' }).click();
  // Waits for the start-up, which would sign in as well if it found a user.
  await page.waitForLoadState('networkidle');
  const tries: Route[] = [];
  await page.route(`**${signIn}*`, (route) => void tries.push(route));
  await field(page, 'E-mail').fill('customer@tovelo.test');
  await field(page, 'Password').fill('tovelo1234');
  await press(page, 'Sign in');
  await expect.poll(() => tries.length).toBe(1);
  await tries[0].fulfill({ status: 400, json: { error: { message: 'BROKEN' } } });
  await expect.poll(() => tries.length).toBeGreaterThan(1);
  await press(page, 'Find Password');
  const sheet = page.locator('app-forgot-password-modal');
  await expect(sheet).toBeVisible();
  for (const late of tries.slice(1)) await late.continue();
  await expect(page).toHaveURL('/order');
  await expect(sheet).toHaveCount(0);
});

test('somebody whom KakaoTalk sends without an e-mail address is asked for it', async ({ city }) => {
  city.forgive('400 POST /api/provider-user/kakao/…');
  const page = await city.open(undefined, { at: '/session/login' });
  const screen = screenOf(page);
  page.on('dialog', (dialog) => void dialog.accept('Duy'));
  await page.waitForLoadState('networkidle');
  await screen.getByRole('button', { name: 'KakaoTalk' }).click();
  const question = page.locator('ion-modal');
  await question.getByLabel('E-mail').fill('customer@tovelo.test');
  await question.getByRole('button', { name: 'Save' }).click();
  await expect(question.getByText('already')).toBeVisible();
  await question.getByLabel('E-mail').fill('duy@example.com');
  await question.getByRole('button', { name: 'Save' }).click();
  await expect(page).toHaveURL('/myinfo');
  await expect(page.getByText('Duy')).toBeVisible();
});

test('signing out ends all live listeners', async ({ city }) => {
  const page = await city.open(undefined, { at: '/session/login' });
  const screen = screenOf(page);
  const listening = new Set<number>();
  page.on('websocket', (socket) =>
    socket.on('framesent', ({ payload }) => {
      const { a: action, b: query } = JSON.parse(String(payload)).d ?? {};
      if (action === 'q') listening.add(query.t);
      if (action === 'n') listening.delete(query.t);
    }),
  );
  await screen.getByLabel('E-mail').fill('owner@tovelo.test');
  await screen.getByLabel('Password', { exact: true }).fill('tovelo1234');
  await screen.getByRole('button', { name: 'Sign in', exact: true }).click();
  await screen.getByRole('link', { name: 'Nguyễn Thị Ba' }).click();
  await expect.poll(() => listening.size).toBeGreaterThan(5);

  await screen.getByRole('button', { name: 'Sign out' }).click();
  await page.getByRole('alertdialog').getByRole('button', { name: 'Confirm' }).click();
  await expect(screen.getByRole('link', { name: 'Sign in' })).toBeVisible();
  await expect.poll(() => listening.size).toBe(0);
});

test('an expired sign-in leaves no page to the next user', async ({ city }) => {
  city.forgive('401 DELETE /api/users/payments/…');
  const page = await city.open('customer', { at: '/myinfo' });
  await screenOf(page).getByRole('link', { name: 'Payment information' }).click();
  const card = page.getByRole('button', { name: '4005 52xx' });
  await expect(card).toBeVisible();
  await page.route('**/api/users/payments/*', (route) => route.fulfill({ status: 401, json: {} }));
  await screenOf(page).getByRole('button', { name: 'Delete' }).first().click();
  await confirm(page);
  await expect(page).toHaveURL('/session/login');
  await expect(card).toHaveCount(0);
  // Until then, "back" is for the question.
  await expect(page.getByRole('alertdialog')).toHaveCount(0);
  await page.goBack();
  await told(page, 'Please sign in first');
  await expect(card).toHaveCount(0);

  await field(page, 'E-mail').fill('owner@tovelo.test');
  await field(page, 'Password').fill('tovelo1234');
  await press(page, 'Sign in');
  await expect(page).toHaveURL('/my-payments');
  await expect(page.getByText('No card has been added')).toBeVisible();
  await expect(card).toHaveCount(0);
});

test('one switch changes one setting, though they could not be read before', async ({ city }) => {
  city.forgive('500 GET /api/users/my/settings');
  const page = await city.open('customer', { at: '/myinfo' });
  const { 'tovelo:token': token } = await signIn(city.origin, 'customer');
  const settings = (change?: object) =>
    fetch(`${city.origin}/api/users/my/settings`, {
      headers: { authorization: `Bearer ${String(token)}`, 'content-type': 'application/json' },
      ...(change && { method: 'PUT', body: JSON.stringify(change) }),
    }).then((answer) => answer.json());
  const before = await settings({ is_promotion: false, is_silence: true });

  await page.route('**/api/users/my/settings', (route) => route.fulfill({ status: 500, json: {} }), { times: 1 });
  await screenOf(page).getByRole('link', { name: 'Settings' }).first().click();
  await expect(page.locator('app-setting ion-spinner')).toHaveCount(0);
  await page.getByRole('switch', { name: 'Notice', exact: true }).click();
  await expect.poll(() => settings()).toEqual({ ...(before as object), is_notice: false });
  await expect(page.getByRole('switch', { name: 'Event', exact: true })).not.toBeChecked();

  // Settings that were read on a slow line aren't saved for somebody else who has signed in since.
  let goOn = () => {};
  const isSlow = new Promise<void>((resolve) => (goOn = resolve));
  const answer = async (route: Route) => {
    await isSlow;
    await route.fulfill({ json: before as object });
  };
  await page.route('**/api/users/my/settings', answer, { times: 1 });
  for (const name of ['Notice', 'Get voucher']) await page.getByRole('switch', { name, exact: true }).click();
  await page.goBack();
  await screenOf(page).getByRole('link', { name: 'Mina Park' }).click();
  await press(page, 'Sign out');
  await confirm(page);
  await screenOf(page).getByRole('link', { name: 'Sign in' }).click();
  await field(page, 'E-mail').fill('owner@tovelo.test');
  await field(page, 'Password').fill('tovelo1234');
  await press(page, 'Sign in');
  await expect(page).toHaveURL('/myinfo');
  goOn();
  await screenOf(page).getByRole('link', { name: 'Settings' }).first().click();
  await expect(page.locator('app-setting ion-spinner')).toHaveCount(0);
  await expect(page.getByRole('switch', { name: 'Get voucher', exact: true })).toBeChecked();
});

test('after a sign-in in another window pages follow, and nothing is ordered for the new user', async ({ city }) => {
  const checkout = await city.open('customer', { at: '/shops/1' });
  await screenOf(checkout).locator('app-product-cart-item').getByLabel('Add to cart: Extra grilled pork').click();
  await expect(checkout.locator('app-shop-footer .count')).toHaveText('1');
  await checkout.goto('/checkout/packing');
  const order = screenOf(checkout).locator('.action-bar .main:enabled');
  await expect(order).toBeVisible();
  const orders = await checkout.context().newPage();
  await orders.goto('/order');
  await expect(orders.getByText('no order in progress')).toBeVisible();

  const login = await checkout.context().newPage();
  await login.goto('/session/login');
  await field(login, 'E-mail').fill('owner@tovelo.test');
  await field(login, 'Password').fill('tovelo1234');
  await press(login, 'Sign in');
  await expect(login).toHaveURL('/myinfo');

  await expect(orders.getByRole('button', { name: 'Pending' })).toBeVisible();
  // The checkout has unsaved work, so it asks before it reloads. Nothing is ordered for the new user meanwhile.
  const question = checkout.getByRole('alertdialog', { name: 'The sign-in has changed' });
  for (const answer of ['Cancel', 'Refresh']) {
    await question.getByRole('button', { name: answer }).click();
    await expect(question).toHaveCount(0);
    if (answer === 'Cancel') await order.click();
  }
  await expect(checkout.getByPlaceholder('Phone number only')).toHaveValue('905112203');
});
