import { readFileSync } from 'node:fs';
import type { Page } from '@playwright/test';

import { type City, expect, screenOf, test } from './city';

type Lang = 'en' | 'ko';
type OrderType = 'delivery' | 'packing' | 'reservation';

const rows = Object.assign(
  {},
  ...['city', 'core', 'orders', 'shared'].map(
    (room) => JSON.parse(readFileSync(`i18n/${room}.json`, 'utf8')) as object,
  ),
) as Record<string, { en: string }>;

/** Everybody reads the same words in their own language. */
const said = (text: string, lang: Lang) => (lang === 'ko' ? text.split('|')[0] : rows[text].en);

interface Window {
  page: Page;
  lang: Lang;
}

const customers = ({ page }: Window) => screenOf(page).locator('app-user-process-order-item');
const shops = ({ page }: Window) => screenOf(page).locator('app-owner-order-item');
const past = ({ page }: Window) => screenOf(page).locator('app-user-complete-order-item');

const confirm = async ({ page, lang }: Window, answer = '확인') => {
  const question = page.getByRole('alertdialog');
  await question.getByRole('button', { name: said(answer, lang), exact: true }).click();
  await expect(question).toHaveCount(0);
};

/** The one large button of the first card, and the question after it. */
async function step(window: Window): Promise<void> {
  await shops(window).first().locator('.button.main').click();
  await confirm(window);
}

/** From the shop's menu to the order tab. */
async function orderLunch(customer: Window, way: OrderType): Promise<void> {
  const { page, lang } = customer;
  const screen = screenOf(page);
  const dish = screen.locator('app-product-cart-item').filter({
    hasText: lang === 'ko' ? '숯불 돼지고기 추가' : 'Extra grilled pork',
  });
  await dish.locator('.corner button').last().click();
  await dish.locator('.corner button').last().click();
  await expect(screen.locator('app-shop-footer .count')).toHaveText('2');
  await screen.locator('app-shop-footer .action-bar').click();
  await expect(page).toHaveURL('/cart-basic');
  const next = screen.locator('.action-bar .main');
  await screen.locator('.types label', { has: page.locator(`[value=${way}]`) }).click();
  await next.click();
  await expect(page).toHaveURL(`/checkout/${way}`);
  if (way === 'delivery') await screen.getByPlaceholder(said('상세주소', lang)).fill('2F');
  await next.click();
  await confirm(customer);
  await expect(page).toHaveURL('/order');
}

/** A customer who looks at the menu, and the shop with its orders before it. */
async function openShop(city: City, ...langs: [Lang, Lang]): Promise<[Window, Window]> {
  const [customer, owner] = await Promise.all([
    city.open('customer', { lang: langs[0], at: '/shops/1' }),
    city.open('owner', { lang: langs[1], at: '/order' }),
  ]);
  // Several phones start at the same time here.
  await screenOf(customer).locator('app-product-cart-item').first().waitFor();
  await screenOf(owner).locator('#order-panel-orders app-empty').waitFor();
  return [
    { page: customer, lang: langs[0] },
    { page: owner, lang: langs[1] },
  ];
}

test('lunch is ordered, cooked, handed over and brought', async ({ city }) => {
  // Three phones.
  test.slow();
  const [mina, ba] = await openShop(city, 'en', 'ko');
  const hung: Window = { page: await city.open('worker', { lang: 'ko', at: '/order' }), lang: 'ko' };
  await screenOf(hung.page).locator('#order-panel-orders app-empty').waitFor();
  await orderLunch(mina, 'delivery');

  const carriers = [ba];
  const everybodySees = async (headline: string, status: string) => {
    await expect(customers(mina).locator('h3')).toContainText(said(headline, mina.lang));
    for (const one of carriers) await expect(shops(one).locator('.tags')).toContainText(said(status, one.lang));
  };
  await everybodySees('주문이 접수되었습니다', '주문접수');
  await step(ba);
  await everybodySees('주문이 확인 되었습니다', '주문확인');
  await step(ba);
  await everybodySees('상품을 준비중입니다', '준비중');

  await test.step('the shop gives it to Mr Hùng', async () => {
    await shops(ba).locator('.card-link').click();
    const room = screenOf(ba.page).locator('app-owner-order-actions');
    await room.getByRole('button', { name: said('자체배달', ba.lang) }).click();
    const people = ba.page.locator('app-shop-worker-list-modal');
    await people.getByRole('radio').first().check();
    await people.locator('.button.main').click();
    await confirm(ba);
    await expect(people).toHaveCount(0);
    await ba.page.goBack();
    await expect(shops(hung)).toHaveCount(1);
    carriers.push(hung);
  });
  await step(hung);
  await everybodySees('배달을 시작 하였습니다', '배달중');
  await step(hung);
  await everybodySees('직원이 고객님이 계신곳에 도착했습니다', '도착');
  await step(ba);
  for (const one of carriers) await expect(shops(one)).toHaveCount(0);
  await expect(customers(mina)).toHaveCount(0);
  await expect(past(mina)).toHaveCount(1);
});

for (const [way, langs, steps] of [
  [
    'packing',
    ['ko', 'en'],
    [
      ['주문이 확인 되었습니다', '주문확인'],
      ['상품을 준비중입니다', '준비중'],
      ['포장 준비가 완료되었습니다', '준비완료'],
    ],
  ],
  [
    'reservation',
    ['en', 'ko'],
    [
      ['주문이 확인 되었습니다', '주문확인'],
      ['상품을 준비중입니다', '준비중'],
      ['예약 준비가 완료되었습니다', '준비완료'],
    ],
  ],
] as [OrderType, [Lang, Lang], [string, string][]][]) {
  test(`a ${way} goes its own way to the end`, async ({ city }) => {
    const [mina, ba] = await openShop(city, ...langs);
    await orderLunch(mina, way);
    for (const [headline, status] of steps) {
      await step(ba);
      await expect(customers(mina).locator('h3')).toContainText(said(headline, mina.lang));
      await expect(shops(ba).locator('.tags')).toContainText(said(status, ba.lang));
    }
    await step(ba);
    await expect(shops(ba)).toHaveCount(0);
    await expect(past(mina)).toHaveCount(1);
  });
}

test('each side can call an order off, and the other one sees why', async ({ city }) => {
  const [mina, ba] = await openShop(city, 'en', 'ko');
  const sides = [
    { who: mina, bar: 'app-user-order-actions', reason: '주문 내용 변경', other: ba },
    { who: ba, bar: 'app-owner-order-actions', reason: '재료 소진', other: mina },
  ];
  for (const { who, bar, reason, other } of sides) {
    if (who === ba) await mina.page.goto('/shops/1');
    await orderLunch(mina, 'delivery');
    await expect(shops(ba)).toHaveCount(1);
    const card = who === mina ? customers(mina) : shops(ba);
    await card.locator('.card-link').click();
    const cancel = said('주문취소|단계', who.lang);
    await screenOf(who.page).locator(bar).getByRole('button', { name: cancel }).click();
    const reasons = who.page.locator('app-order-cancel-modal');
    await reasons.getByRole('radio', { name: said(reason, who.lang) }).check();
    await reasons.getByRole('button', { name: cancel }).click();
    await confirm(who, '주문취소|단계');
    await expect(other === ba ? shops(ba) : customers(mina)).toHaveCount(0);

    await screenOf(other.page).locator('#order-segment-chats').click();
    await expect(screenOf(other.page).locator('app-chat-item').first()).toContainText(said(reason, other.lang));
    await screenOf(other.page).locator('#order-segment-orders').click();
    await who.page.goBack();
  }
  for (const list of [shops(ba), customers(mina), past(mina)]) await expect(list).toHaveCount(0);
});
