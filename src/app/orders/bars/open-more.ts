import { Signal } from '@angular/core';

import { ModalController } from '@/core/overlays/modal-controller';
import { openModal, sheet } from '@/shared/once/open-modal';

import type { Action } from './action';

/** Resolves to the chosen action, which the caller carries out once the sheet is gone. */
export async function openMore(
  modals: ModalController,
  groups: Signal<readonly (readonly Action[])[]>,
): Promise<Action | undefined> {
  const modal = import('./more-modal').then((code) => code.MoreModal);
  const { data } = await openModal<unknown, Action>(modals, modal, { groups }, sheet);
  return data;
}
