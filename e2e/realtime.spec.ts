import { expect, screenOf, test, told } from './city';

test.use({ dist: process.env['DIST_GALLERY'] ?? 'dist-gallery' });

test('two people in one room see each other, what is said, and what waits unread', async ({ city }) => {
  const open = async (person: 'customer' | 'owner', host: string) => {
    const page = await city.open(person, { at: '/robots.txt', baseURL: city.origin.replace('localhost', host) });
    // Only a phone that the backend knows hears of a message.
    const known = page.waitForResponse('**/api/devices-with-push-token');
    await page.goto('/gallery/live');
    await known;
    return page;
  };
  const [mina, ba] = await Promise.all([open('customer', 'nearby.test'), open('owner', 'localhost')]);
  await mina.getByRole('button', { name: 'Ask Mrs Ba' }).click();
  await expect(ba.getByText('Mina Park is online: Is it spicy?')).toBeVisible();
  await expect(ba.getByText('1 unread, 1 questions')).toBeVisible();
  await told(ba, 'Is it spicy?');

  await mina.getByRole('button', { name: 'Read' }).click();
  await expect(mina.getByText('0 unread, 1 questions')).toBeVisible();
  await ba.getByRole('button', { name: 'Answer' }).click();
  await expect(mina.getByText('Nguyễn Thị Ba is online: Not at all spicy')).toBeVisible();
  await expect(mina.getByText('1 unread, 1 questions')).toBeVisible();
  await told(mina, 'Not at all spicy');
  await expect(ba.getByText('0 unread')).toBeVisible();

  await ba.context().close();
  await expect(mina.getByText('Nguyễn Thị Ba is offline')).toBeVisible();
});

test('notifications are read one by one, or all at once', async ({ city }) => {
  const page = await city.open('customer', { at: '/myinfo' });
  const unread = screenOf(page).getByLabel('Unread');
  const badge = page.locator('ion-tab-button', { hasText: 'My info' });
  await expect(badge).toContainText('2');
  await page.getByRole('link', { name: 'Notification' }).click();
  await expect(unread).toHaveCount(2);
  await screenOf(page).getByText('Reviews earn you points').click();
  await expect(screenOf(page).getByText('Review an order within three days')).toBeVisible();
  await page.goBack();
  await expect(unread).toHaveCount(1);
  await screenOf(page).getByRole('button', { name: 'Mark all as read' }).click();
  await expect(unread).toHaveCount(0);
  await page.goBack();
  await expect(badge).not.toContainText(/\d/);
});
