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

/** These interrupt a page. A modal has a focus of its own. */
const passing = 'ion-alert, ion-action-sheet, ion-popover, ion-loading';

/** An element and its ancestors, each with its previous sibling, to find the place if the element is gone. */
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

/** Whether it took the focus: hidden and disabled elements don't. */
function takesFocus(one: HTMLElement): boolean {
  one.focus({ preventScroll: true });
  return one === document.activeElement;
}

/** Focuses the element, what has replaced it, or the nearest neighbour. */
function goOnAt(place: Place): void {
  // Focusing a field would open a phone's keyboard.
  if (place[0]?.one.matches('input, textarea, select, [contenteditable]')) return;
  for (const { one, before } of place) {
    const now = one.isConnected ? one : before?.isConnected ? (before.nextElementSibling ?? before) : undefined;
    const found = now && [now as HTMLElement, ...now.querySelectorAll<HTMLElement>('a, button')].find(takesFocus);
    // Scrolls only for keyboards, whose focus is visible.
    if (found?.matches(':focus-visible')) found.scrollIntoView({ block: 'nearest' });
    if (found) return;
  }
}

/** Focus in a hidden element counts as lost, too. */
function isLost(): boolean {
  const { activeElement: now, body } = document;
  return !now || now === body || !now.getClientRects().length;
}

/** For keyboards and screen readers: brings the focus back after a question or a wait, and on return to a page. */
export function keepFocus(): void {
  const left = new WeakMap<EventTarget, Place>();
  let place: Place = [];
  const on = (event: string, run: (target: HTMLElement) => void) =>
    document.addEventListener(event, ({ target }) => run(target as HTMLElement), { capture: true });
  // After the overlay is gone, and Ionic has tried to restore the focus.
  const goOn = () =>
    setTimeout(() => {
      if (isLost() && !document.querySelector(passing)) goOnAt(place);
    });

  on('focusin', (one) => {
    if (!one.closest(passing)) place = placeOf(one);
  });
  on('ionViewWillLeave', (page) => {
    const [last] = place;
    // A place that was scrolled out of view isn't kept.
    left.set(page, last && page.contains(last.one) && isInSight(last.one) ? place : []);
  });
  on('ionViewDidEnter', (page) => {
    if (!left.has(page)) return;
    place = left.get(page)!;
    // The page that is left loses the focus only in the next frame.
    requestAnimationFrame(goOn);
  });
  on('ionModalWillPresent', (modal) => left.set(modal, place));
  on('ionModalDidDismiss', (modal) => (place = left.get(modal) ?? []));
  for (const kind of kinds) on(`ion${kind}DidDismiss`, goOn);
}
