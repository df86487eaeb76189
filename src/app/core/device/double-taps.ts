/** They are gone before a second tap arrives; sheets and windows take longer to leave. */
const questions = 'ion-alert, ion-action-sheet';
const overlays = `${questions}, ion-modal, ion-popover`;
/** The page that comes for it has one in its place. */
const arrow = 'ion-back-button';
/** What a finger manages between two taps that meant one. */
const quick = { ms: 350, px: 24 };

/** The second half of a double tap on an answer would reach the page below, and on an arrow lead back once more. */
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
