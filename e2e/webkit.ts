import { type ChildProcess, spawn } from 'node:child_process';
import type { Readable } from 'node:stream';

import { expect } from '@playwright/test';

import { freePort } from '../tools/common.mjs';

/** A window of WebKit, which shows the app on every iPhone: `WebKitWebDriver` leads it, on a screen of its own. */
export class WebKit {
  private constructor(
    private session: string,
    private readonly processes: readonly ChildProcess[],
  ) {}

  static async open(driver: string): Promise<WebKit> {
    const screen = spawn('Xvfb', ['-displayfd', '3', '-screen', '0', '1024x1024x24', '-nolisten', 'tcp'], {
      stdio: ['ignore', 'ignore', 'ignore', 'pipe'],
    });
    const display = await new Promise((resolve, reject) => {
      (screen.stdio[3] as Readable).once('data', (number) => resolve(`:${String(number).trim()}`));
      screen.once('error', reject);
    });
    const port = await freePort();
    const env = { ...process.env, DISPLAY: String(display) };
    const processes = [spawn(driver, [`--port=${port}`], { env, stdio: 'ignore' }), screen];
    const origin = `http://127.0.0.1:${port}`;
    for (let tries = 0; tries < 100 && !(await fetch(`${origin}/status`).catch(() => undefined)); tries++) {
      await new Promise((resolve) => setTimeout(resolve, 50));
    }
    const window = new WebKit(`${origin}/session`, processes);
    try {
      const { sessionId } = await window.ask<{ sessionId: string }>('', { capabilities: {} });
      window.session += `/${sessionId}`;
      await window.ask('/window/rect', { width: 390, height: 844 });
      return window;
    } catch (error) {
      await window.close();
      throw error;
    }
  }

  async close(): Promise<void> {
    await fetch(this.session, { method: 'DELETE' }).catch(() => undefined);
    for (const child of this.processes) child.kill();
  }

  goto = (url: string) => this.ask('/url', { url });

  /** Runs a function in the page; it knows nothing of the outside but its arguments. */
  run<Args extends unknown[], T>(step: (...args: Args) => T | Promise<T>, ...args: Args): Promise<T> {
    const script = `const done = arguments[arguments.length - 1];
      (async () => (${step.toString()})(...[...arguments].slice(0, -1)))().then(done, (error) => done(String(error)));`;
    return this.ask('/execute/async', { script, args });
  }

  /** Taps the first of these with this text in the page or question in front, as soon as it is there. */
  async tap(selector: string, text = '', timeout?: number): Promise<void> {
    const tap = (selector: string, text: string) => {
      const inFront = [...document.querySelectorAll<HTMLElement>('.ion-page:not(.ion-page-hidden), ion-alert')].at(-1);
      const those = [...(inFront?.querySelectorAll<HTMLElement>(selector) ?? [])];
      const target = those.find((one) => one.getClientRects().length && one.innerText.includes(text));
      target?.click();
      return target ? 'tapped' : inFront?.innerText;
    };
    const message = `"${text}" in ${selector}`;
    await expect.poll(() => this.run(tap, selector, text), { message, timeout }).toBe('tapped');
  }

  /** Waits until the page in front says this. */
  async sees(text: string | RegExp): Promise<void> {
    const read = () => {
      const pages = [...document.querySelectorAll<HTMLElement>('.ion-page')];
      return pages.filter((page) => page.getClientRects().length).at(-1)?.innerText ?? '';
    };
    await expect.poll(() => this.run(read)).toMatch(text);
  }

  private async ask<T>(what: string, body: object): Promise<T> {
    const answer = await fetch(this.session + what, { method: 'POST', body: JSON.stringify(body) });
    const { value } = (await answer.json()) as { value: T & { message?: string } };
    if (!answer.ok) throw new Error(value.message);
    return value;
  }
}
