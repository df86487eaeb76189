import { AxeBuilder } from '@axe-core/playwright';
import type { Page } from '@playwright/test';

import { expect, test } from './city';

test.use({ dist: process.env['DIST_GALLERY'] ?? 'dist-gallery' });

async function expectAccessible(page: Page): Promise<void> {
  const { violations } = await new AxeBuilder({ page }).analyze();
  const found = violations.flatMap(({ id, nodes }) => nodes.map(({ html }) => `${id}: ${html.slice(0, 200)}`));
  expect(found).toEqual([]);
}

/** Words that stand beyond the screen's edge, or that are cut off without saying so. */
const lostWords = (page: Page) =>
  page.locator('ion-content').evaluate((content) =>
    Array.from(content.querySelectorAll<HTMLElement>('*'))
      .filter((one) => one.innerText?.trim() && !one.childElementCount && !one.closest('.only-heard, ion-icon'))
      .filter((one) => {
        const { overflow, textOverflow } = getComputedStyle(one);
        const isCut = one.scrollWidth > one.clientWidth + 1 && overflow !== 'visible' && textOverflow !== 'ellipsis';
        return isCut || one.getBoundingClientRect().right > innerWidth + 1;
      })
      .map((one) => one.innerText),
  );

for (const { mode, lang, font } of [
  { mode: 'md', lang: 'en', font: 'default' },
  { mode: 'ios', lang: 'ko', font: 'large' },
  { mode: 'md', lang: 'th', font: 'large' },
] as const)
  test(`the shared pieces are whole and named in ${lang}, ${mode}, ${font} text`, async ({ city }) => {
    const page = await city.open(undefined, { at: `/gallery?ionic:mode=${mode}`, lang });
    await page.locator('html').evaluate((html, theme) => html.setAttribute('font-theme', theme), font);
    await expect(page.getByText('feedback').last()).toBeAttached();
    expect(await lostWords(page)).toEqual([]);
    await expectAccessible(page);
  });

test('what opens over a screen is named, too', async ({ city }) => {
  const page = await city.open(undefined, { at: '/gallery' });
  for (const [section, button] of [
    ['lists', 'Language: none yet'],
    ['photos', 'Open the viewer'],
    ['popovers', 'Hint'],
    ['popovers', 'Filter'],
    ['popovers', 'Statistics'],
    ['feedback', 'Question'],
    ['feedback', 'Number'],
    ['feedback', 'Notification'],
  ]) {
    await test.step(button, async () => {
      await page.goto(`/gallery/${section}`);
      await page.getByRole('button', { name: button, exact: true }).click();
      await expect(
        page.locator('.modal-wrapper, .popover-content, .alert-wrapper, .toast-wrapper').last(),
      ).toBeVisible();
      // While it fades in, its words are pale.
      await expect(() => expectAccessible(page)).toPass();
    });
  }
});

type Place = [x: number, y: number];

/** Moves fingers over the screen, each from its first place to its second. */
async function touch(page: Page, ...fingers: [from: Place, to: Place][]): Promise<void> {
  const phone = await page.context().newCDPSession(page);
  const send = (type: 'touchStart' | 'touchMove' | 'touchEnd', part?: number) =>
    phone.send('Input.dispatchTouchEvent', {
      type,
      touchPoints:
        part === undefined
          ? []
          : fingers.map(([[x, y], [toX, toY]], id) => ({ id, x: x + (toX - x) * part, y: y + (toY - y) * part })),
    });
  await send('touchStart', 0);
  for (let step = 1; step <= 10; step++) {
    await send('touchMove', step / 10);
    await page.waitForTimeout(16);
  }
  await send('touchEnd');
}

test('a photo follows the fingers, and a pull down puts it away unless it is zoomed in', async ({ city }) => {
  const page = await city.open(undefined, { at: '/gallery/photos', hasTouch: true });
  await page.getByRole('button', { name: 'View photos 3' }).last().click();
  const viewer = page.locator('app-photo-views-modal');
  const inView = (number: number) =>
    expect(viewer.getByRole('button', { name: `View photos ${number}` })).toHaveAttribute('aria-current', 'true');
  const photo = viewer.locator('.swiper-slide-active img');
  const pullDown = () => touch(page, [[195, 250], [195, 550]]); // prettier-ignore
  await inView(3);
  // Fingers that come while it still opens are lost.
  await viewer.getByRole('button', { name: 'Close' }).click({ trial: true });

  await touch(page, [[330, 400], [60, 400]]); // prettier-ignore
  await inView(4);
  await touch(page, [[195, 360], [195, 260]], [[195, 440], [195, 540]]); // prettier-ignore
  await expect(photo).toHaveAttribute('style', /scale\(3\)/);
  await pullDown();
  await inView(4);

  await touch(page, [[195, 250], [195, 390]], [[195, 550], [195, 410]]); // prettier-ignore
  await expect(photo).toHaveAttribute('style', /scale\(1\)/);
  await pullDown();
  await expect(viewer).toBeHidden();
});
