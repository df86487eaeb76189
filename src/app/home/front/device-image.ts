import { ChangeDetectionStrategy, Component, inject } from '@angular/core';

import { Shell } from '@/platform/shell';

import { appStorePage, playStorePage } from './store-pages';

/** The ways to the app in the stores: both on a desktop screen, one's own on a phone. */
@Component({
  selector: 'app-device-image',
  template: `
    @for (badge of badges; track badge.name) {
      <a [href]="badge.page">
        <img [src]="badge.picture" [alt]="badge.name" width="270" height="67" loading="lazy" />
      </a>
    }
  `,
  styles: `
    :host {
      display: flex;
      flex-wrap: wrap;
      justify-content: center;
      gap: var(--space-3);
      padding: var(--space-4) var(--edge);
    }

    img {
      display: block;
      border-radius: 15px;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DeviceImage {
  private readonly shell = inject(Shell);

  protected readonly badges = [
    { on: this.shell.isIos, name: 'App Store', picture: 'assets/images/app-store.png', page: appStorePage },
    { on: this.shell.isAndroid, name: 'Google Play', picture: 'assets/images/google-play.png', page: playStorePage },
  ].filter(({ on }) => on || this.shell.tags.includes('desktop'));
}
