import { EnvironmentInjector, Injector, inject } from '@angular/core';
import { AngularDelegate, OverlayBaseController } from '@ionic/angular/common';

import { FirstScreen } from '@/core/device/first-screen';

/** Opens overlays as Ionic's own controllers do, without bringing their code to the first screen, which has none. */
export abstract class LateController<Options, Overlay> extends OverlayBaseController<Options, Overlay> {
  private readonly delegate = inject(AngularDelegate);
  private readonly environment = inject(EnvironmentInjector);
  private readonly injector = inject(Injector);

  constructor(
    controller: ConstructorParameters<typeof OverlayBaseController<Options, Overlay>>[0],
    private readonly kind: 'modal' | 'popover',
    private readonly load: () => Promise<{ defineCustomElement(): void }>,
  ) {
    super(controller);
    void inject(FirstScreen)
      .shown.then(() => this.arrived())
      .catch(() => undefined);
  }

  override async create(options: Options): Promise<Overlay> {
    await this.arrived();
    const delegate = this.delegate.create(this.environment, this.injector, this.kind);
    return super.create({ ...options, delegate });
  }

  private async arrived(): Promise<void> {
    (await this.load()).defineCustomElement();
  }
}
