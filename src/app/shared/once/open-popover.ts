import { Type } from '@angular/core';

import { isLeftSince } from '@/core/device/history-nav-controller';
import { PopoverController } from '@/core/overlays/popover-controller';

import { Closed, InputsOf, openOnce } from './open-modal';

type PopoverOptions = Parameters<PopoverController['create']>[0];

/**
 * As `openModal`, for a small menu beside what was tapped.
 *
 *   export function openMenuPopover(popovers: PopoverController, event: Event): Promise<Closed<MenuChoice>> {
 *     return openPopover(popovers, MenuPopover, event);
 *   }
 */
export function openPopover<C, R>(
  popovers: PopoverController,
  component: Type<C>,
  event: Event | undefined,
  input: InputsOf<C> = {},
  { height, ...options }: Omit<PopoverOptions, 'component' | 'componentProps' | 'event'> & { height?: string } = {},
): Promise<Closed<R>> {
  const htmlAttributes = namedByButton(event);
  const create = async () => {
    const popover = await popovers.create({ htmlAttributes, ...options, component, componentProps: input, event });
    // A height in advance, as the popover takes its place before its content is there.
    if (height) popover.style.setProperty('--height', height);
    return popover;
  };
  return openOnce(component, create, () => !!event && isGone(event));
}

/** Whether the tapped element is gone: the popover would open unseen, and catch each tap. */
function isGone({ target, timeStamp }: Event): boolean {
  return (
    isLeftSince(timeStamp) ||
    (target instanceof Element && (!target.isConnected || !!target.closest('.ion-page-hidden')))
  );
}

/** For a screen reader a popover is called like the button that opened it. */
function namedByButton(event: Event | undefined): Record<string, string> {
  const button = (event?.target as Element | null)?.closest('button, a, ion-button, ion-item');
  const name = button?.getAttribute('aria-label') ?? button?.textContent?.trim();
  return { role: 'dialog', ...(name && { 'aria-label': name }) };
}
