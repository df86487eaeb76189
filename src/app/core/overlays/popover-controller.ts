import { EnvironmentInjector, Injectable, Injector, inject } from '@angular/core';
import { AngularDelegate, OverlayBaseController, type PopoverOptions } from '@ionic/angular/common';
import { popoverController } from '@ionic/core/components';

import { FirstScreen } from '@/core/device/first-screen';

const arrived = async () => (await import('@ionic/core/components/ion-popover.js')).defineCustomElement();

/** Opens popovers as Ionic's own does, without bringing them to the first screen, which has none. */
@Injectable({ providedIn: 'root' })
export class PopoverController extends OverlayBaseController<PopoverOptions, HTMLIonPopoverElement> {
  private readonly delegate = inject(AngularDelegate);
  private readonly environment = inject(EnvironmentInjector);
  private readonly injector = inject(Injector);

  constructor() {
    super(popoverController);
    void inject(FirstScreen)
      .shown.then(arrived)
      .catch(() => undefined);
  }

  override async create({ injector, ...options }: PopoverOptions): Promise<HTMLIonPopoverElement> {
    await arrived();
    const delegate = this.delegate.create(this.environment, this.injector, 'popover', injector);
    return super.create({ ...options, delegate });
  }
}
