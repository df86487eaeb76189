import { HttpInterceptorFn } from '@angular/common/http';
import { inject } from '@angular/core';
import { from, switchMap } from 'rxjs';

import { Shell } from '@/platform/shell';

import { environment } from '../environment';
import { OrderShip } from '../records/user';
import { guessedTimezone } from '../storage/setting-storage';
import { SignedIn } from '../storage/signed-in';
import { StorageService } from '../storage/storage-service';
import { isBackend } from './api';

const names = ['locale', 'order_ship', 'push_token', 'version', 'timezone', 'is_test'] as const;

/** Tells the backend who asks, from where, and in which language. */
export const headerInterceptor: HttpInterceptorFn = (request, next) => {
  if (!isBackend(request)) return next(request);
  const storage = inject(StorageService);
  const signedIn = inject(SignedIn);
  const shell = inject(Shell);
  return from(requestHeaders(storage, signedIn, shell)).pipe(
    switchMap((setHeaders) => next(request.clone({ setHeaders }))),
  );
};

async function requestHeaders(
  storage: StorageService,
  signedIn: SignedIn,
  shell: Shell,
): Promise<Record<string, string>> {
  const [stored, known] = await Promise.all([storage.getMulti(names), signedIn.readToken()]);
  const place = stored.order_ship as OrderShip | null;
  const token = known || (await takeOlderToken(storage));
  const headers: Record<string, unknown> = {
    Authorization: token && `Bearer ${token}`,
    Lat: place?.lat,
    Lng: place?.lng,
    Device: stored.push_token,
    Version: stored.version,
    locale: stored.locale || 'ko',
    Timezone: stored.timezone || guessedTimezone(),
    Platform: shell.tags.join(','),
    Mode: stored.is_test && 'test',
  };
  return Object.fromEntries(
    Object.entries(headers)
      .filter(([, value]) => value || value === 0)
      .map(([name, value]) => [name, String(value)]),
  );
}

/** Older versions kept the token elsewhere. It moves here once; left behind, it would sign in again after a logout. */
async function takeOlderToken(storage: StorageService): Promise<string | undefined> {
  let token: unknown;
  try {
    token = JSON.parse(localStorage.getItem(environment.olderTokenKey) ?? 'null');
  } catch {
    return undefined;
  }
  if (!token || typeof token !== 'string') return undefined;
  await storage.set('tovelo:token', token);
  localStorage.removeItem(environment.olderTokenKey);
  return token;
}
