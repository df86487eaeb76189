import { choose, confirm, expect, field, press, screenOf, test, told } from './city';

test('an owner makes a voucher and sends it to a customer, who pays with it', async ({ city }) => {
  const owner = await city.open('owner', { at: '/shop-manage/shop-coupons' });
  await screenOf(owner).getByRole('link', { name: 'Add' }).click();
  await choose(owner, 'Store', /Bún Chả/);
  await field(owner, 'Name').fill('For our regulars');
  await field(owner, 'Period of use').fill('7');
  await choose(owner, 'Amount', /20,000/);
  await press(owner, 'Save');
  await told(owner, 'Saved');
  await expect(owner).toHaveURL('/shop-manage/shop-coupons');
  await expect(screenOf(owner).getByRole('article').first()).toContainText('For our regulars');

  await owner.goto('/shop-manage/send-coupon/shops/1/users/1');
  const voucher = screenOf(owner).getByRole('button', { name: /For our regulars/ });
  await voucher.click();
  await confirm(owner);
  await told(owner, 'Issued');
  await expect(voucher).toContainText('Available');
  await voucher.click();
  await told(owner, 'This customer still has this voucher');

  const customer = await city.open('customer', { at: '/shops/1' });
  const dish = screenOf(customer).locator('app-product-cart-item').filter({ hasText: 'Extra grilled pork' });
  await dish.getByRole('button', { name: 'Add to cart' }).click();
  for (let i = 1; i < 5; i++) await dish.getByRole('button', { name: 'One more' }).click();
  await expect(dish.locator('app-button-quantity')).toContainText('5');
  await customer.goto('/cart-basic');
  const next = screenOf(customer).locator('.action-bar .main');
  await next.click();
  await expect(next).toContainText('217,500');
  await screenOf(customer)
    .getByRole('button', { name: /^Voucher/ })
    .click();
  await customer.locator('app-checkout-coupon-modal .rows button').filter({ hasText: 'For our regulars' }).click();
  await expect(next).toContainText('197,500');
  await screenOf(customer).getByPlaceholder('Detailed address').fill('Floor 3');
  await next.click();
  await confirm(customer);
  await expect(customer).toHaveURL('/order');

  await owner.goto('/shop-manage/user-coupons');
  await expect(screenOf(owner).getByRole('article').first()).toContainText('Used');
});

test('an owner asks for a top-up, and a manager confirms the deposit', async ({ city }) => {
  const owner = await city.open('owner', { at: '/shop-manage/request-points' });
  // The amounts to choose from come as decimal text, like all others of such a backend.
  await owner.route('**/request-points/create?*', async (route) => {
    const response = await route.fetch();
    await route.fulfill({ response, body: (await response.text()).replace(/(?<=[[,])\d+(?=[\],])/g, '"$&.00"') });
  });
  await screenOf(owner).getByRole('link', { name: 'Top up' }).click();
  const sum = screenOf(owner).getByText(/1,100,000/);
  await choose(owner, 'Requested amount', /1,000,000/);
  await expect(sum).toBeVisible();
  // No old sum stands beside a new amount, however long the new one takes.
  let answer = () => {};
  const isAsked = new Promise<void>((resolve) => (answer = resolve));
  await owner.route('**/change-price', async (route) => {
    await isAsked;
    await route.continue();
  });
  await choose(owner, 'Requested amount', /500,000/);
  await expect(sum).toHaveCount(0);
  answer();
  await field(owner, 'Name for deposit').fill('Nguyen Thi Ba');
  await expect(screenOf(owner).getByText(/550,000/)).toBeVisible();
  await press(owner, 'Top-up request');
  await confirm(owner);
  await told(owner, 'Your request has been sent');
  await expect(owner).toHaveURL(/request-points\/\d+$/);

  const manager = await city.open('manager', { at: new URL(owner.url()).pathname });
  await press(manager, 'Confirm payment');
  await confirm(manager);
  await told(manager, 'The request has been processed');
  await expect(screenOf(manager).getByRole('button', { name: 'Undo approval' })).toBeVisible();

  await owner.goto('/shop-manage/shop-transactions');
  await expect(screenOf(owner).getByRole('article').first()).toContainText('500,000 + 500,000 = 1,000,000');
});
