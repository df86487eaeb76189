import { provideAppInitializer } from '@angular/core';
import { AngularDelegate, ConfigToken } from '@ionic/angular/common';
import { type IonicConfig, initialize } from '@ionic/core/components';

type Settings = IonicConfig & { useSetInputAPI: boolean };

/** Like `provideIonicAngular`, but without its two controllers: ours load modals and popovers on first use. */
export const provideIonic = (settings: Settings) => [
  { provide: ConfigToken, useValue: settings },
  provideAppInitializer(() => {
    document.documentElement.classList.add('ion-ce');
    settle(settings);
  }),
  AngularDelegate,
];

/**
 * Ionic also reads its settings from the address, so any link could change them: one lets messages run as code. Only
 * `ionic:mode` is allowed here.
 */
export function settle(settings: IonicConfig): void {
  const asked = new URLSearchParams(location.search).get('ionic:mode');
  initialize({ ...settings, persistConfig: false, mode: asked === 'ios' || asked === 'md' ? asked : undefined });
  const { Ionic } = window as unknown as { Ionic: { config: { reset(to: IonicConfig): void }; mode: 'ios' | 'md' } };
  Ionic.config.reset({ ...settings, mode: Ionic.mode });
}
