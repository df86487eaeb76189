import { AbstractControl } from '@angular/forms';

import { ModalController } from '@/core/overlays/modal-controller';
import { PopoverController } from '@/core/overlays/popover-controller';
import { Closed, openModal, sheet } from '@/shared/once/open-modal';
import { openPopover } from '@/shared/once/open-popover';

import { Choice } from './choice';

/** Sets the control's time while it is open. */
export async function openTimePopover(
  popovers: PopoverController,
  event: Event,
  control: AbstractControl,
  isOptional = false,
): Promise<Closed<void>> {
  const { TimePopover } = await import('./time-popover');
  const height = isOptional ? '272px' : '216px';
  return openPopover(popovers, TimePopover, event, { control, isOptional }, { showBackdrop: false, height });
}

interface Choosing {
  control: AbstractControl;
  options: readonly Choice[];
  multiple: boolean;
}

/** Sets the control to what is picked; the role is "picked" then, also when it was chosen before. */
export async function openChoicePopover(
  popovers: PopoverController,
  event: Event,
  input: Choosing,
): Promise<Closed<void>> {
  const { ChoicePopover } = await import('./choice-popover');
  const wanted = Math.max(1, input.options.length) * 48 + (input.multiple ? 70 : 10);
  // Less than half of the screen always fits above the field or below it.
  const height = `min(${wanted}px, 44vh)`;
  return openPopover(popovers, ChoicePopover, event, input, { size: 'cover', showBackdrop: false, height });
}

/** The same under a heading, from the bottom of the screen. */
export function openChoiceSheet(modals: ModalController, input: Choosing & { heading: string }): Promise<Closed<void>> {
  const modal = import('./choice-popover').then((code) => code.ChoicePopover);
  return openModal(modals, modal, input, sheet);
}
