import { InjectionToken } from '@angular/core';

import type { PlacePoint } from './ride-link';

/** Finds where the person is. `shared/` may not import what knows positions: `app.config.ts` puts it here. */
export const WHERE_I_AM = new InjectionToken<() => Promise<PlacePoint>>('where I am', {
  providedIn: 'root',
  factory: () => () => Promise.reject(new Error('Nobody knows positions here.')),
});
