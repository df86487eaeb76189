import { expect, screenOf, test } from './city';

test('an owner follows a card payment from the customer to the bank', async ({ city }) => {
  const owner = await city.open('owner', { at: '/ceo-home' });
  await screenOf(owner).getByRole('tab', { name: 'Management' }).click();
  await screenOf(owner).getByRole('link', { name: 'Online payments' }).click();
  const cards = screenOf(owner).getByRole('article');
  await expect(cards.filter({ hasText: 'Paid' }).first()).toBeVisible();

  // The latest payout, and what it is made of.
  await owner.goto('/shop-manage/shop-invoices');
  const payout = cards.filter({ hasText: 'Bún Chả Cô Ba' }).first();
  const count = Number(/online payments\s*(\d+)/.exec(await payout.innerText())?.[1]);
  await payout.getByRole('link').click();
  await expect(owner).toHaveURL(/shop-invoices\/\d+$/);
  await expect(cards.first()).toContainText(/(Settled|Paid)[^]*Payment amount/);
  await expect(async () => {
    await cards.last().scrollIntoViewIfNeeded();
    expect(await cards.count()).toBe(count);
  }).toPass();

  // The payout's payments are also in the list of all payments.
  const payment = (await cards.first().getByRole('link').innerText()).trim();
  const order = /Orders\s*(\d+)/.exec(await cards.first().innerText())![1];
  await cards.first().getByRole('link').click();
  await expect(owner).toHaveURL('/shop-manage/order-invoices');
  await screenOf(owner).getByRole('searchbox').fill(order);
  await screenOf(owner).getByRole('searchbox').press('Enter');
  await expect(cards).toHaveCount(1);
  await expect(cards).toContainText(payment);

  const guest = await city.open(undefined, { at: '/shop-manage/order-invoices' });
  await expect(screenOf(guest).getByText('No data')).toBeVisible();
});
