import { EnvironmentInjector, Injector, inject } from '@angular/core';
import { AngularDelegate } from '@ionic/angular/common';

import { FirstScreen } from '@/core/device/first-screen';

import { OwnOverlay } from './own-overlay';

interface Overlays<Options, Overlay> {
  create(options: Options): Promise<Overlay>;
  getTop(): Promise<Overlay | undefined>;
}

/**
 * Opens overlays as Ionic's own controllers do, without bringing their code to the first screen, which has none.
 * It can't close the topmost: each closes itself, through its `OwnOverlay`.
 */
export abstract class LateController<Options, Overlay extends HTMLIonModalElement | HTMLIonPopoverElement> {
  private readonly delegate = inject(AngularDelegate);
  private readonly environment = inject(EnvironmentInjector);
  private readonly injector = inject(Injector);

  constructor(
    private readonly controller: Overlays<Options, Overlay>,
    private readonly kind: 'modal' | 'popover',
    private readonly load: () => Promise<{ defineCustomElement(): void }>,
  ) {
    void inject(FirstScreen)
      .shown.then(() => this.arrived())
      .catch(() => undefined);
  }

  async create(options: Options): Promise<Overlay> {
    await this.arrived();
    const own = new OwnOverlay();
    const injector = Injector.create({ providers: [{ provide: OwnOverlay, useValue: own }], parent: this.injector });
    const delegate = this.delegate.create(this.environment, injector, this.kind);
    return (own.element = await this.controller.create({ ...options, delegate }));
  }

  getTop(): Promise<Overlay | undefined> {
    return this.controller.getTop();
  }

  private async arrived(): Promise<void> {
    (await this.load()).defineCustomElement();
  }
}
