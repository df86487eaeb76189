import { expect, screenOf, test } from './city';

const words = {
  en: {
    money: 'Biz money',
    status: /Business status/,
    ask: 'Would you like to change your business status?',
    yes: 'Confirm',
    told: 'Store status has been changed',
    open: 'Operating',
    stopped: 'Closed for now',
    dayOff: 'Day off',
    revenue: 'Revenue',
    menu: 'Management',
    charges: 'Top-up requests',
  },
  ko: {
    money: '비즈머니',
    status: /업장 영업 상태/,
    ask: '영업상태를 변경하시겠습니까?',
    yes: '확인',
    told: '영업상태 정보가 변경되었습니다',
    open: '영업중',
    stopped: '준비중',
    dayOff: '오늘휴무',
    revenue: '매출금액',
    menu: '관리메뉴',
    charges: '충전요청내역',
  },
};

for (const lang of ['en', 'ko'] as const) {
  test(`an owner reads the day, pauses a shop, and opens it again (${lang})`, async ({ city }) => {
    const say = words[lang];
    const owner = await city.open('owner', { at: '/myinfo', lang });
    const customer = await city.open('customer', { at: '/shops/1', lang });
    const dayOff = screenOf(customer).getByText(say.dayOff, { exact: true });
    await expect(screenOf(customer).locator('app-product-cart-item').first()).toBeVisible();
    await expect(dayOff).toHaveCount(0);

    await screenOf(owner).locator('a[href="/ceo-home"]').click();
    const home = owner.locator('app-ceo-home');
    await expect(home.getByText(say.money)).toBeVisible();
    const revenue = home.locator('app-shop-figures', { hasText: say.revenue });
    // The figures load when they come into view.
    await home.locator('app-shop-figures').nth(1).scrollIntoViewIfNeeded();
    await expect(revenue.locator('app-sales-chart')).toContainText(/[1-9][\d,]*K/);

    const change = async (to: string) => {
      const button = home.locator('app-my-store').getByRole('button', { description: say.status });
      await button.click();
      await owner.getByRole('alertdialog', { name: say.ask }).getByRole('button', { name: say.yes }).click();
      await expect(owner.locator('ion-toast').filter({ hasText: say.told }).last()).toBeVisible();
      await expect(button).toHaveText(to);
    };
    await change(say.stopped);
    await customer.reload();
    await expect(dayOff).toBeVisible();
    await change(say.open);
    await customer.reload();
    await expect(screenOf(customer).locator('app-product-cart-item').first()).toBeVisible();
    await expect(dayOff).toHaveCount(0);

    await home.getByRole('tab', { name: say.menu }).click();
    await home.getByRole('link', { name: say.charges }).click();
    await expect(owner).toHaveURL('/shop-manage/request-points');
  });
}
