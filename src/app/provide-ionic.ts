import { provideAppInitializer } from '@angular/core';
import { AngularDelegate, ConfigToken } from '@ionic/angular/common';
import { type IonicConfig, initialize } from '@ionic/core/components';

type Settings = IonicConfig & { useSetInputAPI: boolean };

/** What `provideIonicAngular` does, but for its two controllers: ours leave modals and popovers for later. */
export const provideIonic = (settings: Settings) => [
  { provide: ConfigToken, useValue: settings },
  provideAppInitializer(() => {
    document.documentElement.classList.add('ion-ce');
    settle(settings);
  }),
  AngularDelegate,
];

/**
 * Ionic also takes each of its settings from the address, and so from whoever wrote the link: one of them lets
 * messages of others run as code. Only the look may be chosen there.
 */
export function settle(settings: IonicConfig): void {
  const asked = new URLSearchParams(location.search).get('ionic:mode');
  initialize({ ...settings, persistConfig: false, mode: asked === 'ios' || asked === 'md' ? asked : undefined });
  const { Ionic } = window as unknown as { Ionic: { config: { reset(to: IonicConfig): void }; mode: 'ios' | 'md' } };
  Ionic.config.reset({ ...settings, mode: Ionic.mode });
}
