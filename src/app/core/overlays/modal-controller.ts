import { EnvironmentInjector, Injectable, Injector, inject } from '@angular/core';
import { AngularDelegate, OverlayBaseController, type ModalOptions } from '@ionic/angular/common';
import { modalController } from '@ionic/core/components';

import { FirstScreen } from '@/core/device/first-screen';

const arrived = async () => (await import('@ionic/core/components/ion-modal.js')).defineCustomElement();

/** Opens modals as Ionic's own does, without bringing them to the first screen, which has none. */
@Injectable({ providedIn: 'root' })
export class ModalController extends OverlayBaseController<ModalOptions, HTMLIonModalElement> {
  private readonly delegate = inject(AngularDelegate);
  private readonly environment = inject(EnvironmentInjector);
  private readonly injector = inject(Injector);

  constructor() {
    super(modalController);
    void inject(FirstScreen)
      .shown.then(arrived)
      .catch(() => undefined);
  }

  override async create({ injector, ...options }: ModalOptions): Promise<HTMLIonModalElement> {
    await arrived();
    const delegate = this.delegate.create(this.environment, this.injector, 'modal', injector);
    return super.create({ ...options, delegate });
  }
}
