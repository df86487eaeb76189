import { Injectable } from '@angular/core';
import { popoverController, type PopoverOptions } from '@ionic/core/components';

import { LateController } from './late-controller';

@Injectable({ providedIn: 'root' })
export class PopoverController extends LateController<PopoverOptions, HTMLIonPopoverElement> {
  constructor() {
    super(popoverController, 'popover', () => import('@ionic/core/components/ion-popover.js'));
  }
}
