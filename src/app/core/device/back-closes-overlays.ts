interface NavigateEvent extends Event {
  navigationType: string;
  /** By a button of the browser or the phone, not by the app itself. */
  userInitiated: boolean;
}

interface Overlay extends HTMLElement {
  backdropDismiss: boolean;
  dismiss(data?: unknown, role?: string): Promise<boolean>;
}

/** What lies over the page now, the topmost last. */
function openOverlays(): Overlay[] {
  const all = document.querySelectorAll<Overlay>('ion-modal, ion-popover, ion-alert, ion-action-sheet');
  return [...all]
    .filter((overlay) => overlay.checkVisibility() && !overlay.classList.contains('overlay-hidden'))
    .sort((a, b) => Number(a.style.zIndex) - Number(b.style.zIndex));
}

/** Makes room for another page. What has to be answered stays. */
export async function closeOverlays(): Promise<void> {
  const open = openOverlays().filter(({ backdropDismiss }) => backdropDismiss);
  await Promise.all(open.map((overlay) => overlay.dismiss(undefined, 'backdrop')));
}

/** As in an app from a store, "back" closes what lies over the page, and the page stays. */
export function backClosesOverlays(): void {
  const { navigation } = window as { navigation?: EventTarget };
  navigation?.addEventListener('navigate', (event) => {
    const top = openOverlays().at(-1);
    const { navigationType, userInitiated } = event as NavigateEvent;
    // A page that leaves after a question doesn't wait until that has faded.
    if (!top || navigationType !== 'traverse' || !userInitiated || !event.cancelable) return;
    event.preventDefault();
    if (top.backdropDismiss) void top.dismiss(undefined, 'backdrop');
  });
  // Where the browser can't hold the page, nothing of it stays over the other one.
  addEventListener('popstate', () => openOverlays().forEach((overlay) => void overlay.dismiss(undefined, 'backdrop')));
}
