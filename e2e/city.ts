import { type BrowserContext, type BrowserContextOptions, type Page, expect, test as base } from '@playwright/test';

import { startCity } from '../sandbox/server';
import { type Answers, bridge } from './phone';

export { expect };

export type Person = 'customer' | 'customer2' | 'owner' | 'owner2' | 'worker' | 'neighbour4' | 'agency' | 'manager';

interface Options extends BrowserContextOptions {
  /** Where the app opens. */
  at?: string;
  lang?: 'ko' | 'en' | 'vi' | 'ja' | 'zh' | 'th';
  /** The app from the store, on a phone whose plugins answer this. */
  phone?: Answers;
}

export interface City {
  origin: string;
  /** A phone of its own, with the person signed in; without one, a visitor's. */
  open(person?: Person, options?: Options): Promise<Page>;
  /** Failures that the journey brings about itself, such as "422 POST /api/shops/…/likes". Any other fails the test. */
  forgive(...failures: string[]): void;
}

/** Each test has a city of its own: what one person does in it, the next test never sees. */
export const test = base.extend<{ city: City; dist: string }>({
  /** The build of the app that the city serves. */
  dist: [process.env['DIST'] ?? 'dist-city', { option: true }],

  city: async ({ browser, dist }, use) => {
    const { origin, close } = await startCity({ port: 0, dist });
    const failures: string[] = [];
    const forgiven: string[] = [];

    await use({
      origin,
      forgive: (...expected) => forgiven.push(...expected),
      open: async (person, { at = '/', lang = 'en', phone, ...options } = {}) => {
        const stored = {
          'tovelo:app_install_timestamp': Date.now(),
          ...(person && (await signIn(origin, person))),
        };
        const context = await browser.newContext({
          baseURL: origin,
          locale: lang,
          permissions: ['geolocation'],
          geolocation: { latitude: 16.0471, longitude: 108.2425 },
          reducedMotion: 'reduce',
          serviceWorkers: 'block',
          ...options,
        });
        await remember(context, stored);
        const page = await context.newPage();
        await page.addInitScript(saveData);
        await page.addInitScript(hearToasts);
        watch(page, failures);
        if (phone) await page.addInitScript(bridge, { answers: phone, stored });
        await page.goto(at);
        return page;
      },
    });

    for (const context of browser.contexts()) await context.close();
    await close();
    expect(failures.filter((failure) => !forgiven.includes(failure))).toEqual([]);
  },
});

/**
 * The page, modal or sheet on top, whichever that is by then. Those under it stay in the document, so what they share
 * with it, such as a field called "Password", is better looked for here.
 */
export const screenOf = (page: Page) => page.locator('.ion-page:not(.ion-page-hidden)').last();

export const field = (page: Page, name: string) => screenOf(page).getByLabel(name, { exact: true });

export const press = (page: Page, name: string) => screenOf(page).getByRole('button', { name, exact: true }).click();

/** Answers the question on top; the one before may still be leaving. */
export const confirm = (page: Page) =>
  page.getByRole('alertdialog').last().getByRole('button', { name: 'Confirm' }).click();

/** Short messages are gone in two seconds, which a busy machine may sleep through: those that came are kept until asked for. */
export const told = (page: Page, text: string) =>
  page.waitForFunction((text) => {
    const { toasts } = globalThis as unknown as { toasts: string[] };
    const place = toasts.findIndex((toast) => toast.includes(text));
    return place >= 0 && toasts.splice(place, 1).length;
  }, text);

/** Runs in a page. The app doesn't fetch then what nobody has opened yet, which is a quarter of a journey's work. */
export function saveData(): void {
  Object.defineProperty(navigator, 'connection', { value: { saveData: true } });
}

/** Runs in a page. */
function hearToasts(): void {
  const toasts: string[] = [];
  Object.assign(globalThis, { toasts });
  addEventListener('ionToastWillPresent', ({ target }) => {
    const { header = '', message = '' } = target as HTMLElement & { header?: string; message?: string };
    toasts.push(`${header} ${message}`.replace(/\s+/g, ' '));
  });
}

/** Picks from the list behind a field. */
export async function choose(page: Page, name: string, ...options: (string | RegExp)[]) {
  await field(page, name).click();
  const list = page.locator('app-choice-popover');
  // What is still on its way to its place can't be aimed at.
  const isMoving = (node: Element) =>
    node
      .closest('ion-popover, ion-modal')!
      .shadowRoot!.getAnimations()
      .some(({ playState }) => playState === 'running');
  await expect.poll(() => list.evaluate(isMoving)).toBe(false);
  for (const option of options) await list.getByText(option, { exact: true }).first().click();
  const done = list.getByRole('button', { name: 'Select' });
  if (await done.isVisible()) await done.click();
  await expect(list).toHaveCount(0);
}

/** Requests to this address arrive, but the first answer is lost. */
export const loseAnswer = (page: Page, to: string) =>
  page.route(
    to,
    async (route) => {
      await route.fetch();
      await route.abort('connectionreset');
    },
    { times: 1 },
  );

export async function signIn(origin: string, person: Person): Promise<Record<string, unknown>> {
  const answer = await fetch(`${origin}/api/login`, {
    method: 'POST',
    headers: { 'content-type': 'application/json' },
    body: JSON.stringify({ email: `${person}@tovelo.test`, password: 'tovelo1234' }),
  });
  const { user, token } = (await answer.json()) as { user: object; token: string };
  return { 'tovelo:current_user': user, 'tovelo:token': token };
}

/** Makes it a phone on which the app has been before. A page of its own writes, so that "back" finds nothing of it. */
export async function remember(context: BrowserContext, values: Record<string, unknown>): Promise<void> {
  const page = await context.newPage();
  await page.goto('/robots.txt');
  await page.evaluate(store, values);
  await page.close();
}

/** Runs in a page. */
export const store = (values: Record<string, unknown>) =>
  new Promise<void>((resolve, reject) => {
    const open = indexedDB.open('tovelo', 1);
    open.onupgradeneeded = () => open.result.createObjectStore('values');
    open.onerror = () => reject(new Error(String(open.error)));
    open.onsuccess = () => {
      const write = open.result.transaction('values', 'readwrite');
      for (const [key, value] of Object.entries(values)) write.objectStore('values').put(value, key);
      write.oncomplete = () => (open.result.close(), resolve());
      write.onerror = () => reject(new Error(String(write.error)));
    };
  });

/** Only a journey itself takes a phone's line away. */
const isOffline = (reason = '') => reason.includes('ERR_INTERNET_DISCONNECTED');

function watch(page: Page, failures: string[]): void {
  page.on('pageerror', (error) => failures.push(error.message));
  page.on('console', (message) => {
    // The browser also writes refused requests there; those are told below, by their path.
    const isRequest = message.text().startsWith('Failed to load resource');
    if (message.type() === 'error' && !isRequest && !isOffline(message.text())) failures.push(message.text());
  });
  page.on('response', (response) => {
    const request = response.request();
    if (response.status() >= 400) failures.push(`${response.status()} ${request.method()} ${pathOf(request.url())}`);
    // A file that isn't there is answered with the app's page.
    const isPage = response.headers()['content-type']?.startsWith('text/html');
    if (request.resourceType() === 'image' && isPage) failures.push(`no picture ${pathOf(request.url())}`);
  });
  page.on('requestfailed', (request) => {
    const reason = request.failure()?.errorText;
    // A page that is left gives up what it was still waiting for.
    if (reason !== 'net::ERR_ABORTED' && !isOffline(reason))
      failures.push(`${reason} ${request.method()} ${pathOf(request.url())}`);
  });
}

const pathOf = (url: string) => new URL(url).pathname.replace(/\/\d+(?=\/|$)/g, '/…');
