import { Injectable } from '@angular/core';

type Element = HTMLIonModalElement | HTMLIonPopoverElement;

/**
 * Lets the content of a modal or popover close its own overlay, and never one that has opened over it meanwhile.
 *
 *   private readonly overlay = inject(OwnOverlay);
 *
 *   choose(shop: Shop) {
 *     void this.overlay.close({ state: 'selected', shop });
 *   }
 *
 * Once it is closed, a late answer closes nothing more.
 */
@Injectable()
export class OwnOverlay {
  element?: Element;

  async close(data?: unknown, role?: string): Promise<void> {
    await this.element?.dismiss(data, role);
  }
}
