import { InputSignalWithTransform, Type } from '@angular/core';

import { ModalController } from '@/core/overlays/modal-controller';

type ModalOptions = Parameters<ModalController['create']>[0];

type ValueOf<I> = I extends InputSignalWithTransform<infer _Shown, infer Given> ? Given : never;

/** The values that a component takes through its `input()`s and `model()`s. */
export type InputsOf<C> = { [K in keyof C as [ValueOf<C[K]>] extends [never] ? never : K]?: ValueOf<C[K]> };

/** How an overlay ended: `data` is what it handed over, `role` is "backdrop" for a tap beside it. */
export interface Closed<R> {
  data?: R;
  role?: string;
}

/** A sheet from the bottom. Its content has no `ion-content`: the sheet is as tall as what it holds. */
export const sheet = { breakpoints: [0, 1], initialBreakpoint: 1, cssClass: 'sheet' } satisfies Partial<ModalOptions>;

const opening = new Map<Type<unknown>, Promise<Closed<unknown>>>();

/**
 * What the opener functions share. Each modal has one beside it, in a file of its own, so that the
 * modal itself arrives with the first use:
 *
 *   // open-cancel-modal.ts
 *   export async function openCancelModal(modals: ModalController, order: Order): Promise<Closed<string>> {
 *     const { CancelModal } = await import('./cancel-modal');
 *     return openModal(modals, CancelModal, { order }, sheet);
 *   }
 *
 *   // a page
 *   const { data: reason } = await openCancelModal(this.modals, order);
 *
 * Until the modal covers the screen, further taps get the one that is on its way.
 */
export function openModal<C, R>(
  modals: ModalController,
  component: Type<C>,
  input: InputsOf<C> = {},
  options: Omit<ModalOptions, 'component' | 'componentProps'> = {},
): Promise<Closed<R>> {
  const known = opening.get(component);
  if (known) return known as Promise<Closed<R>>;
  const closed = present<C, R>(modals, component, input, options);
  opening.set(component, closed);
  return closed;
}

async function present<C, R>(
  modals: ModalController,
  component: Type<C>,
  input: InputsOf<C>,
  options: Omit<ModalOptions, 'component' | 'componentProps'>,
): Promise<Closed<R>> {
  try {
    const modal = await modals.create({ ...options, component, componentProps: input });
    const closed = modal.onWillDismiss<R>();
    nameByHeading(modal);
    await modal.present();
    return closed;
  } finally {
    opening.delete(component);
  }
}

/** For a screen reader a dialog is called what its heading says. */
export function nameByHeading(modal: HTMLElement): void {
  modal.addEventListener('ionModalWillPresent', () => {
    const heading = modal.querySelector('h1, h2, ion-title')?.textContent?.trim();
    if (heading) modal.shadowRoot?.querySelector('[role="dialog"]')?.setAttribute('aria-label', heading);
  });
}
