/**
 * While something lies over the page, the page is hidden from screen readers. It comes back with the last
 * overlay that closes, also when two close at once, such as a modal and the question it asked.
 */
export function showPageAfterOverlays(): void {
  const open = new Set<EventTarget | null>();
  for (const kind of ['Modal', 'Popover', 'Alert', 'ActionSheet', 'Loading']) {
    document.addEventListener(`ion${kind}WillPresent`, ({ target }) => open.add(target));
    document.addEventListener(`ion${kind}WillDismiss`, ({ target }) => {
      open.delete(target);
      if ([...open].some((overlay) => (overlay as Element).isConnected)) return;
      document.querySelector('ion-router-outlet')?.removeAttribute('aria-hidden');
      document.body.classList.remove('backdrop-no-scroll');
    });
  }
}
