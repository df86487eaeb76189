import { PopoverController } from '@/core/overlays/popover-controller';
import { Locale } from '@/core/records/common';
import { Closed } from '@/shared/once/open-modal';
import { openPopover } from '@/shared/once/open-popover';

import type { MessageChoice, OrderMessageMenu } from './message-menu';

export async function openMessageMenu(
  popovers: PopoverController,
  event: Event,
  choices: readonly MessageChoice[],
  disabledDelete = false,
): Promise<MessageChoice | undefined> {
  const { MessageMenu } = await import('./message-menu');
  const { role } = await openPopover(popovers, MessageMenu, event, { choices, disabledDelete });
  return choices.find((choice) => choice === role);
}

export async function openOrderMessageMenu(
  popovers: PopoverController,
  event: Event,
  choices: readonly ('copy' | 'share')[],
): Promise<Closed<Locale>> {
  const menus = await import('./message-menu');
  return openPopover<OrderMessageMenu, Locale>(popovers, menus.OrderMessageMenu, event, { choices });
}
