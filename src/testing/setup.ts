import 'fake-indexeddb/auto';

import { followClock } from '@/core/server-now';

import './patience';

// jsdom lays nothing out, so nothing scrolls there.
Element.prototype.scrollIntoView ??= () => undefined;
Element.prototype.scrollTo ??= () => undefined;

// From version 25 on Node.js has one of its own, which hides that of the page and holds nothing.
const { window } = (globalThis as unknown as { jsdom: { window: Window } }).jsdom;
Object.defineProperty(globalThis, 'localStorage', { value: window.localStorage });

// jsdom's own frames stop for good, for later files, too, once one is asked for while a test has replaced `setInterval`.
const wait = setTimeout;
globalThis.requestAnimationFrame = (draw) => Number(wait(() => draw(performance.now()), 16));
globalThis.cancelAnimationFrame = clearTimeout;

// What one file has heard of the servers' clock, the next one in the same worker doesn't know.
afterEach(() => followClock(0));
class Unseeing {
  observe(): void {}
  disconnect(): void {}
}
globalThis.IntersectionObserver ??= Unseeing as unknown as typeof IntersectionObserver;
globalThis.ResizeObserver ??= Unseeing as unknown as typeof ResizeObserver;

// Angular takes this file for one with providers, as it finds no `setupFiles` on Windows.
export default [];
