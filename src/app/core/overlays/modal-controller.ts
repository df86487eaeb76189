import { Injectable } from '@angular/core';
import { modalController, type ModalOptions } from '@ionic/core/components';

import { LateController } from './late-controller';

@Injectable({ providedIn: 'root' })
export class ModalController extends LateController<ModalOptions, HTMLIonModalElement> {
  constructor() {
    super(modalController, 'modal', () => import('@ionic/core/components/ion-modal.js'));
  }

  /** No focusable handle: it would take the focus back from whatever lies over the sheet, without end. */
  override create(options: ModalOptions): Promise<HTMLIonModalElement> {
    return super.create({ handleBehavior: 'none', ...options });
  }
}
