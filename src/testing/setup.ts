import 'fake-indexeddb/auto';

import { followClock } from '@/core/server-now';

// What takes milliseconds here may take seconds on a machine that is busy with more than the tests.
vi.setConfig({ testTimeout: 30_000, hookTimeout: 30_000 });
const { waitFor } = vi;
vi.waitFor = (check, options) =>
  waitFor(check, { timeout: 10_000, ...(typeof options === 'number' ? { timeout: options } : options) });

// jsdom lays nothing out, so nothing scrolls there.
Element.prototype.scrollIntoView ??= () => undefined;
Element.prototype.scrollTo ??= () => undefined;

// What one file has heard of the servers' clock, the next one in the same worker doesn't know.
afterEach(() => followClock(0));
class Unseeing {
  observe(): void {}
  disconnect(): void {}
}
globalThis.IntersectionObserver ??= Unseeing as unknown as typeof IntersectionObserver;
globalThis.ResizeObserver ??= Unseeing as unknown as typeof ResizeObserver;
