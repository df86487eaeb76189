import { InjectionToken } from '@angular/core';

import type { PlacePoint } from './ride-link';

/** Finds where the person is. What knows positions stands higher, and the shell puts it here. */
export const WHERE_I_AM = new InjectionToken<() => Promise<PlacePoint>>('where I am', {
  providedIn: 'root',
  factory: () => () => Promise.reject(new Error('Nobody knows positions here.')),
});
