import { overlayKinds } from './back-closes-overlays';

const kinds = [...overlayKinds, 'Loading'];

/**
 * While something lies over the page, the page is hidden from screen readers. It comes back with the last
 * overlay that closes, also when two close at once, such as a modal and the question it asked.
 */
export function showPageAfterOverlays(): void {
  const open = new Set<EventTarget | null>();
  for (const kind of kinds) {
    document.addEventListener(`ion${kind}WillPresent`, ({ target }) => open.add(target));
    document.addEventListener(`ion${kind}WillDismiss`, ({ target }) => {
      open.delete(target);
      if ([...open].some((overlay) => (overlay as Element).isConnected)) return;
      document.querySelector('ion-router-outlet')?.removeAttribute('aria-hidden');
      document.body.classList.remove('backdrop-no-scroll');
    });
  }
}

/** They come and go over what people are doing; a modal is a place of its own. */
const passing = 'ion-alert, ion-action-sheet, ion-popover, ion-loading';

/** An element and all that holds it in its page, each with what stands before it: it may be gone later. */
type Place = readonly { one: HTMLElement; before: Element | null }[];

function placeOf(one: HTMLElement): Place {
  const place = [];
  for (let at: HTMLElement | null = one; at && !at.matches('.ion-page, ion-modal'); at = at.parentElement) {
    place.push({ one: at, before: at.previousElementSibling });
  }
  return place;
}

function isInSight(one: HTMLElement): boolean {
  const { top, bottom } = one.getBoundingClientRect();
  return bottom > 0 && top < innerHeight;
}

/** What is hidden or can't be pressed takes none. */
function takesFocus(one: HTMLElement): boolean {
  one.focus({ preventScroll: true });
  return one === document.activeElement;
}

/** Back to it, to what has come into its place, or as near as can be. */
function goOnAt(place: Place): void {
  // A field would bring a phone's keyboard along.
  if (place[0]?.one.matches('input, textarea, select, [contenteditable]')) return;
  for (const { one, before } of place) {
    const now = one.isConnected ? one : before?.isConnected ? (before.nextElementSibling ?? before) : undefined;
    const found = now && [now as HTMLElement, ...now.querySelectorAll<HTMLElement>('a, button')].find(takesFocus);
    // Fingers and mice leave no visible focus, and their pages where they are.
    if (found?.matches(':focus-visible')) found.scrollIntoView({ block: 'nearest' });
    if (found) return;
  }
}

/** Also a browser that leaves the focus in what it no longer shows has lost it. */
function isLost(): boolean {
  const { activeElement: now, body } = document;
  return !now || now === body || !now.getClientRects().length;
}

/** Whoever uses keys or hears the screen goes on where they were, after a question or a wait, and back on a page. */
export function keepFocus(): void {
  const left = new WeakMap<EventTarget, Place>();
  let place: Place = [];
  const on = (event: string, run: (target: HTMLElement) => void) =>
    document.addEventListener(event, ({ target }) => run(target as HTMLElement), { capture: true });
  // Once what closes has gone, and Ionic has tried by itself.
  const goOn = () =>
    setTimeout(() => {
      if (isLost() && !document.querySelector(passing)) goOnAt(place);
    });

  on('focusin', (one) => {
    if (!one.closest(passing)) place = placeOf(one);
  });
  on('ionViewWillLeave', (page) => {
    const [last] = place;
    // Who has scrolled away from it isn't there any more.
    left.set(page, last && page.contains(last.one) && isInSight(last.one) ? place : []);
  });
  on('ionViewDidEnter', (page) => {
    if (!left.has(page)) return;
    place = left.get(page)!;
    // The page that was here takes the focus along in the next frame.
    requestAnimationFrame(goOn);
  });
  on('ionModalWillPresent', (modal) => left.set(modal, place));
  on('ionModalDidDismiss', (modal) => (place = left.get(modal) ?? []));
  for (const kind of kinds) on(`ion${kind}DidDismiss`, goOn);
}
