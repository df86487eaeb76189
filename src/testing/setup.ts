import 'fake-indexeddb/auto';

import { followClock } from '@/core/server-now';

import './patience';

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
