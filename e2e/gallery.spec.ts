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
    [...content.querySelectorAll<HTMLElement>('*')]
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
      await expect(() => expectAccessible(page)).toPass({ timeout: 10_000 });
    });
  }
});
