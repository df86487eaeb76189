interface NavigateEvent extends Event {
  navigationType: string;
  /** By a button of the browser or the phone, not by the app itself. */
  userInitiated: boolean;
}

interface Overlay extends HTMLElement {
  backdropDismiss: boolean;
  /** No more once it begins to leave. */
  presented: boolean;
  dismiss(data?: unknown, role?: string): Promise<boolean>;
}

const kinds = ['Modal', 'Popover', 'Alert', 'ActionSheet'];

/** What lies over the page now, the topmost last. */
export function openOverlays(): Overlay[] {
  const all = document.querySelectorAll<Overlay>('ion-modal, ion-popover, ion-alert, ion-action-sheet');
  return [...all]
    .filter((overlay) => overlay.getClientRects().length && !overlay.classList.contains('overlay-hidden'))
    .sort((a, b) => Number(a.style.zIndex) - Number(b.style.zIndex));
}

/** Makes room for another page. What has to be answered stays. */
export async function closeOverlays(): Promise<void> {
  const open = openOverlays().filter(({ backdropDismiss }) => backdropDismiss);
  await Promise.all(open.map((overlay) => overlay.dismiss(undefined, 'backdrop')));
}

let leftAt = 0;

/** Whether people have gone back after this moment, as `performance.now()` tells it. */
export const isLeftSince = (moment: number): boolean => leftAt > moment;

const closeAll = () => openOverlays().forEach((overlay) => void overlay.dismiss(undefined, 'backdrop'));

/** As in an app from a store, "back" closes what lies over the page, and the page stays. */
export function backClosesOverlays(): void {
  addEventListener('popstate', () => (leftAt = performance.now()));
  const { navigation } = window as { navigation?: EventTarget };
  if (!navigation) {
    keepCovers();
    return;
  }
  navigation.addEventListener('navigate', (event) => {
    const top = openOverlays().at(-1);
    const { navigationType, userInitiated } = event as NavigateEvent;
    // A page that leaves after a question doesn't wait until that has faded.
    if (!top || navigationType !== 'traverse' || !userInitiated || !event.cancelable) return;
    event.preventDefault();
    if (top.backdropDismiss) void top.dismiss(undefined, 'backdrop');
  });
  // Where the browser can't hold the page, nothing of it stays over the other one.
  addEventListener('popstate', closeAll);
}

/**
 * Safari before 26.2 goes back without asking. What opens over a page gets an entry of its own in the history there,
 * with the page's address, and "back" takes that one. Once nothing lies over the page any more, "back" skips it.
 */
function keepCovers(): void {
  const entry = () => history.state as { isCover?: boolean; isCovered?: boolean } | null;
  let address = document.URL;
  const cover = () => {
    if (entry()?.isCover) return;
    history.replaceState({ ...entry(), isCovered: true }, '');
    history.pushState({ ...entry(), isCovered: false, isCover: true }, '');
    address = document.URL;
  };
  // A page that leaves after a question doesn't wait until that has faded.
  const fading = new WeakSet<EventTarget>();
  const topmost = () => openOverlays().findLast((overlay) => !fading.has(overlay));
  for (const kind of kinds) {
    document.addEventListener(`ion${kind}WillPresent`, ({ target }) => {
      fading.delete(target!);
      cover();
    });
    document.addEventListener(`ion${kind}WillDismiss`, ({ target }) => void fading.add(target!));
  }

  addEventListener('popstate', () => {
    const isSamePage = document.URL === address;
    address = document.URL;
    const { isCovered } = entry() ?? {};
    if (isCovered) history.replaceState({ ...entry(), isCovered: false }, '');
    if (!isCovered || !isSamePage) {
      closeAll();
      return;
    }
    const top = topmost();
    if (!top) history.back();
    else if (top.backdropDismiss) void top.dismiss(undefined, 'backdrop').then(() => topmost() && cover());
    else cover();
  });
}
