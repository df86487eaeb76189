import { InputSignalWithTransform, Type } from '@angular/core';

import { isLeftSince } from '@/core/device/history-nav-controller';
import { ModalController } from '@/core/overlays/modal-controller';

import { followKeyboard } from './keyboard-space';

type ModalOptions = Parameters<ModalController['create']>[0];

type ValueOf<I> = I extends InputSignalWithTransform<infer _Shown, infer Given> ? Given : never;

/** The values that a component takes through its `input()`s and `model()`s. */
export type InputsOf<C> = { [K in keyof C as [ValueOf<C[K]>] extends [never] ? never : K]?: ValueOf<C[K]> };

/** How an overlay ended: `data` is what it handed over, `role` is "backdrop" for a tap beside it. */
export interface Closed<R> {
  data?: R;
  role?: string;
}

/**
 * A sheet from the bottom. Its content has no `ion-content`: the sheet is as tall as what it holds. Where room is short
 * its `.ion-content-scroll-host` scrolls, and the buttons stay below that in a `footer`.
 */
export const sheet = { breakpoints: [0, 1], initialBreakpoint: 1, cssClass: 'sheet' } satisfies Partial<ModalOptions>;

const opening = new Set<Type<unknown>>();

interface Overlay {
  onWillDismiss<R>(): Promise<Closed<R>>;
  present(): Promise<void>;
  remove(): void;
}

/**
 * Opens one overlay at a time. A second tap before it shows never resolves. An overlay whose page was left doesn't show,
 * and counts as closed by a tap beside it: some steps, such as the start of cooking, are taken also without an answer.
 */
export async function openOnce<R>(
  component: Type<unknown>,
  create: () => Promise<Overlay>,
  isLeft: () => boolean,
): Promise<Closed<R>> {
  if (opening.has(component)) return new Promise(() => {});
  opening.add(component);
  try {
    const overlay = await create();
    if (isLeft()) {
      overlay.remove();
      return { role: 'backdrop' };
    }
    const closed = overlay.onWillDismiss<R>();
    await overlay.present();
    // Not awaited: the guard opens again now.
    return closed;
  } finally {
    opening.delete(component);
  }
}

/**
 * What the opener functions share. Each modal has one beside it, in a file of its own, so that the modal itself arrives
 * with the first use. Nothing opens for people who have gone back by then.
 *
 *   // open-cancel-modal.ts
 *   export function openCancelModal(modals: ModalController, order: Order): Promise<Closed<string>> {
 *     const modal = import('./cancel-modal').then((code) => code.CancelModal);
 *     return openModal(modals, modal, { order }, sheet);
 *   }
 *
 *   // a page
 *   const { data: reason } = await openCancelModal(this.modals, order);
 */
export async function openModal<C, R>(
  modals: ModalController,
  code: Promise<Type<C>>,
  input: InputsOf<C> = {},
  options: Omit<ModalOptions, 'component' | 'componentProps'> = {},
): Promise<Closed<R>> {
  const begun = performance.now();
  const component = await code;
  const create = async () => {
    const modal = await modals.create({ ...options, component, componentProps: input });
    nameByHeading(modal);
    if (options.cssClass === sheet.cssClass) standOnKeyboard(modal);
    return modal;
  };
  return openOnce(component, create, () => isLeftSince(begun));
}

/** Keeps the modal, whose buttons are at its lower end, above the keyboard. */
function standOnKeyboard(modal: HTMLElement): void {
  let stop: (() => void) | undefined;
  modal.addEventListener('ionModalWillPresent', () => {
    stop = followKeyboard((covered) => {
      modal.style.bottom = `${covered}px`;
      modal.querySelector(':focus')?.scrollIntoView({ block: 'nearest' });
    });
  });
  modal.addEventListener('ionModalDidDismiss', () => stop?.());
}

/** For a screen reader a dialog is called what its heading says. */
function nameByHeading(modal: HTMLElement): void {
  modal.addEventListener('ionModalWillPresent', () => {
    const heading = modal.querySelector('h1, h2, ion-title')?.textContent?.trim();
    if (heading) modal.shadowRoot?.querySelector('[role="dialog"]')?.setAttribute('aria-label', heading);
  });
}
