import { choose, expect, screenOf, test, told } from './city';

test('an owner buys advertisements, each once, until the money for the next is missing', async ({ city }) => {
  const customer = await city.open('customer');
  const banner = customer.getByRole('button', { name: 'A coffee with a sea view' });
  await expect(customer.getByRole('button', { name: 'Beach-day lunch, free delivery' })).toBeAttached();
  await expect(banner).toHaveCount(0);

  const owner = await city.open('owner', { at: '/shop-manage/app-products?selected_shop_id=2' });
  const product = (name: string) => screenOf(owner).getByRole('listitem').filter({ hasText: name });
  // The question before may still be closing.
  const question = owner.getByRole('alertdialog').last();
  const home = product('Banner on the home page');
  await home.getByRole('button', { name: 'Buy' }).click();
  await told(owner, 'Please select a banner');
  await home.getByRole('radio', { name: /A coffee with a sea view/ }).check();
  await home.getByRole('button', { name: 'Buy' }).dblclick();
  await expect(question).toContainText('Would you like to purchase');
  await expect(owner.getByRole('alertdialog')).toHaveCount(1);
  await question.getByRole('button', { name: 'Confirm' }).dblclick();
  await expect(question).toContainText('You have successfully purchased this item');
  await question.getByRole('button', { name: 'Confirm' }).click();
  await expect(owner).toHaveURL(/\/shop-manage\/app-orders\/\d+\?selected_shop_id=2$/);
  await expect(screenOf(owner).getByText('Done')).toBeVisible();

  await customer.reload();
  await expect(banner).toBeAttached();

  await owner.goto('/shop-manage/app-orders');
  const bought = screenOf(owner).getByRole('article').filter({ hasText: 'Banner on the home page' });
  await expect(bought).toHaveCount(1);
  await expect(bought).toContainText('300,000');
  await owner.goto('/shop-manage/shop-transactions');
  await expect(screenOf(owner).getByRole('article').first()).toContainText('500,000 + -300,000 = 200,000');

  await owner.goto('/shop-manage/app-orders');
  const purchase = async (name: string) => {
    await screenOf(owner).getByRole('link', { name: 'Add' }).click();
    await choose(owner, 'Store', /Cô Ba Coffee/);
    await choose(owner, 'Advertisement items', new RegExp(name));
    await screenOf(owner).getByRole('button', { name: 'Purchase', exact: true }).click();
    await question.getByRole('button', { name: 'Confirm' }).click();
  };
  await purchase('Highlight in lists');
  await expect(owner).toHaveURL('/shop-manage/app-orders');
  await expect(screenOf(owner).getByRole('article').first()).toContainText('Highlight in lists');

  city.forgive('422 POST /api/app-orders');
  await purchase('Premium listing');
  await expect(question).toContainText('Insufficient Biz Money');
  await question.getByRole('button', { name: 'Open' }).click();
  await expect(owner).toHaveURL('/shop-manage/request-points/new');
  await expect(screenOf(owner).getByRole('button', { name: 'Top-up request' })).toBeVisible();
});
