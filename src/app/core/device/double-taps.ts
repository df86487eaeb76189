const overlays = 'ion-alert, ion-action-sheet, ion-modal, ion-popover';
/** What people manage between two taps of a finger that meant one. */
const quick = { ms: 350, px: 24 };

/** The second half of a double tap, when what was tapped has closed meanwhile, would reach the page below. */
export function endDoubleTaps(): void {
  let last: { click: MouseEvent; overlay: Element | null } | undefined;
  const end = (click: MouseEvent) => {
    const { target } = click;
    const overlay = target instanceof Element ? target.closest(overlays) : null;
    const isSecond =
      last?.overlay &&
      !last.overlay.isConnected &&
      !overlay &&
      click.timeStamp - last.click.timeStamp < quick.ms &&
      Math.hypot(click.clientX - last.click.clientX, click.clientY - last.click.clientY) < quick.px;
    if (isSecond) {
      click.preventDefault();
      click.stopImmediatePropagation();
    } else last = { click, overlay };
  };
  addEventListener('click', end, { capture: true });
}
