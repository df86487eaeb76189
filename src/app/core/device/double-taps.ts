const overlays = 'ion-alert, ion-action-sheet, ion-modal, ion-popover';
/** What these lead to has buttons of its own in the same place. */
const leading = 'ion-alert, ion-action-sheet, ion-modal ion-header, app-product-modal footer, ion-back-button';
/** The longest time and distance between the two taps of a double tap. */
const quick = { ms: 350, px: 24 };

/** Drops the second tap of a double tap: after an answer it would hit the page below, after an arrow go back twice. */
export function endDoubleTaps(): void {
  let last: { click: MouseEvent; hasLed: boolean } | undefined;
  const end = (click: MouseEvent) => {
    const target = click.target instanceof Element ? click.target : undefined;
    const isSecond =
      last?.hasLed &&
      !target?.closest(overlays) &&
      click.timeStamp - last.click.timeStamp < quick.ms &&
      Math.hypot(click.clientX - last.click.clientX, click.clientY - last.click.clientY) < quick.px;
    if (isSecond) {
      click.preventDefault();
      click.stopImmediatePropagation();
    } else last = { click, hasLed: !!target?.closest(leading) };
  };
  addEventListener('click', end, { capture: true });
  // A click by key has no place of its own: after Tab it is on something else.
  addEventListener('keydown', ({ key }) => (last = key === 'Tab' ? undefined : last), { capture: true });
}
