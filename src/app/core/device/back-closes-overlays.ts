import { entryAt, navigation, ownStep, stepTo } from './history-nav-controller';

interface NavigateEvent extends Event {
  destination: { url: string };
  navigationType: string;
  /** `ownStep` when the app itself navigates. */
  info?: unknown;
}

interface Overlay extends HTMLElement {
  backdropDismiss: boolean;
  componentProps?: { blockBackbutton?: boolean };
  /** False as soon as it begins to close. */
  presented: boolean;
  dismiss(data?: unknown, role?: string): Promise<boolean>;
}

/** The side menu of a page. */
interface Menu extends HTMLElement {
  /** True only once it has fully opened. */
  isOpen(): Promise<boolean>;
  close(): Promise<boolean>;
}

export const overlayKinds = ['Modal', 'Popover', 'Alert', 'ActionSheet'];

const isSeen = (one: Element) => one.getClientRects().length > 0;

/** What lies over the page now, the topmost last. */
export function openOverlays(): Overlay[] {
  const all = document.querySelectorAll<Overlay>('ion-modal, ion-popover, ion-alert, ion-action-sheet');
  return [...all]
    .filter((overlay) => isSeen(overlay) && !overlay.classList.contains('overlay-hidden'))
    .sort((a, b) => Number(a.style.zIndex) - Number(b.style.zIndex));
}

/** On wide screens a menu stands beside the page without being open. */
const openMenus = () => [...document.querySelectorAll<Menu>('ion-menu.show-menu')].filter(isSeen);

/** A menu that is still opening ignores `close`. */
async function closeMenu(menu: Menu): Promise<boolean> {
  if (!(await menu.isOpen())) await new Promise((open) => menu.addEventListener('ionDidOpen', open, { once: true }));
  return menu.close();
}

const dismiss = (one: Overlay | Menu) => ('close' in one ? closeMenu(one) : one.dismiss(undefined, 'backdrop'));

/** Resolves to whether a side menu was open. */
export async function closeMenus(): Promise<boolean> {
  const open = openMenus();
  await Promise.all(open.map(closeMenu));
  return open.length > 0;
}

/** Closes what lies over the page before a navigation, except what must be answered. */
export async function closeOverlays(): Promise<void> {
  const open = openOverlays().filter(
    ({ backdropDismiss, componentProps }) => backdropDismiss && !componentProps?.blockBackbutton,
  );
  await Promise.all([...openMenus(), ...open].map(dismiss));
}

/**
 * As in an app from a store, "back" closes what lies over the page, and the page stays.
 *
 * Most browsers let the page cancel "back". They don't when the entry before is another document, such as a site with a
 * link to a shop, nor a second time before the next tap; Safari before 26.2 never does. There, whatever lies over a
 * page adds an entry with the page's address to the history, which "back" then removes. Once nothing lies over the page
 * any more, "back" skips that entry.
 */
export function backClosesOverlays(): void {
  const state = () => history.state as { isCover?: boolean; isCovered?: boolean } | null;
  let address = document.URL;
  const cover = () => {
    if (state()?.isCover) return;
    history.replaceState({ ...state(), isCovered: true }, '');
    history.pushState({ ...state(), isCovered: false, isCover: true }, '');
    address = document.URL;
  };

  // What is closing doesn't count any more: a page may close it and go back at once, without waiting for the animation.
  const fading = new WeakSet<EventTarget>();
  const all = () => [...openMenus(), ...openOverlays()];
  const topmost = () => all().findLast((one) => !fading.has(one));
  const follow = (comes: string, goes: string) => {
    document.addEventListener(comes, ({ target }) => {
      fading.delete(target!);
      if (!entryAt(-1)) cover();
    });
    document.addEventListener(goes, ({ target }) => void fading.add(target!));
  };
  follow('ionWillOpen', 'ionWillClose');
  for (const kind of overlayKinds) follow(`ion${kind}WillPresent`, `ion${kind}WillDismiss`);

  const close = async (top: Overlay | Menu) => {
    if (all().length > 1) cover();
    if ('close' in top || top.backdropDismiss) await dismiss(top);
    if (topmost()) cover();
  };

  // The history may also step back to a page that is already shown. What lies over that page then stays.
  let isShown = false;
  navigation?.addEventListener('navigate', (event) => {
    const { destination, navigationType, info } = event as NavigateEvent;
    isShown = destination.url === document.URL;
    const top = all().at(-1);
    if (navigationType !== 'traverse' || info === ownStep || !top || !event.cancelable) return;
    event.preventDefault();
    void close(top);
  });

  addEventListener('popstate', () => {
    const isSamePage = document.URL === address;
    address = document.URL;
    const { isCovered } = state() ?? {};
    if (isCovered) history.replaceState({ ...state(), isCovered: false }, '');
    if (!isCovered || !isSamePage) {
      // Closes what belonged to the page that was left.
      if (!isShown) all().forEach((one) => void dismiss(one));
      return;
    }
    const top = topmost();
    const before = entryAt(-1);
    if (top) void close(top);
    else if (before) void stepTo(before);
    else history.back();
  });
}
