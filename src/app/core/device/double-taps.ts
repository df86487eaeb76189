/** These close so fast that a second tap hits the page below. */
const questions = 'ion-alert, ion-action-sheet';
const overlays = `${questions}, ion-modal, ion-popover`;
/** The next page has its own arrow in the same place. */
const arrow = 'ion-back-button';
/** The longest time and distance between the two taps of a double tap. */
const quick = { ms: 350, px: 24 };

/** Drops the second tap of a double tap: after an answer it would hit the page below, after an arrow go back twice. */
export function endDoubleTaps(): void {
  let last: { click: MouseEvent; from: Element | null } | undefined;
  const end = (click: MouseEvent) => {
    const target = click.target instanceof Element ? click.target : undefined;
    const isSecond =
      last?.from &&
      (last.from.matches(arrow) || !last.from.isConnected) &&
      !target?.closest(overlays) &&
      click.timeStamp - last.click.timeStamp < quick.ms &&
      Math.hypot(click.clientX - last.click.clientX, click.clientY - last.click.clientY) < quick.px;
    if (isSecond) {
      click.preventDefault();
      click.stopImmediatePropagation();
    } else last = { click, from: target?.closest(`${questions}, ${arrow}`) ?? null };
  };
  addEventListener('click', end, { capture: true });
}
