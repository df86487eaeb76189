import { HttpInterceptorFn, provideHttpClient, withFetch, withInterceptors } from '@angular/common/http';
import { EnvironmentProviders, Injectable, Provider } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideRouter } from '@angular/router';
import { deleteApp, getApps, setLogLevel } from 'firebase/app';
// Imported first: its loggers must exist before their level can be set.
import 'firebase/database';
import { Observable } from 'rxjs';

import { environment } from '@/core/environment';
import { errorInterceptor } from '@/core/http/error-interceptor';
import { headerInterceptor } from '@/core/http/header-interceptor';
import type { LoginResponse } from '@/core/user/auth';
import { UserService } from '@/core/user/user-service';
import { KeyValueStore, MemoryStore } from '@/platform/key-value-store';
import type { Range } from '@/realtime/client';
import { RealtimeDatabase } from '@/realtime/realtime-database';

import { openCity } from '../../sandbox/testing';
import { provideShell } from './fake-shell';
import { provideTextsIn } from './texts';

/** Waits until the check holds. */
export const soon = (check: () => unknown) => vi.waitFor(check);

/** Which lists the app follows right now, each as often as it does. */
@Injectable()
class WatchedDatabase extends RealtimeDatabase {
  followed: string[] = [];

  override list<T>(path: string, range?: Range, whole?: (record: T) => T): Observable<(T & { id: string })[]> {
    return new Observable((subscriber) => {
      this.followed.push(path);
      subscriber.add(() => this.followed.splice(this.followed.indexOf(path), 1));
      subscriber.add(super.list<T>(path, range, whole).subscribe(subscriber));
    });
  }
}

/** The city runs in the same process here, with the browser's types around it, and can't compress its answers. */
const unpacked: HttpInterceptorFn = (request, next) =>
  next(request.clone({ setHeaders: { 'accept-encoding': 'identity' } }));

/** What the backend would have noted about the records that tests write by themselves, for the database's rules. */
const notes = {
  'rights/3/shops/7': true,
  'rights/5/shops': { 7: 'delivers', 8: 'delivers' },
  'rights/5/agencies/9': 'delivers',
  'rights/6/agencies/9': true,
  'placed/orders/12': { user_id: 1, shop_id: 7, worker_id: 5 },
  'placed/questions/4': { user_id: 1, shop_id: 7 },
  'placed/delivery_orders/30': { agency_id: 9, shop_id: 7 },
  'placed/rooms/room': 'orders/12',
  'placed/carried/7/5': { 1: true },
};

export type LiveCity = Awaited<ReturnType<typeof openLiveCity>>;

/** A city in this process, and a phone on which the app's own services talk to it through the production client. */
export async function openLiveCity(...people: string[]) {
  // The first toast loads these, for which a short test wouldn't wait.
  await Promise.all([import('@ionic/angular/toast-controller'), import('@/core/feedback/toast-icons')]);
  setLogLevel('error');
  const city = await openCity(...people);
  const { tree } = city.realtime;
  const usual = structuredClone(environment);
  Object.assign(environment, { apiUrl: `${city.origin}/api` });
  Object.assign(environment.firebase, { databaseURL: `${city.origin}?ns=tovelo`, authUrl: city.origin });

  return {
    ...city,
    tree,

    /** Leaves nothing in the live database but what its rules ask for. */
    clear() {
      const kept = ['rights', 'placed'];
      for (const branch of Object.keys(tree.get<object>('') ?? {})) if (!kept.includes(branch)) tree.set(branch, null);
      tree.update('', notes);
    },

    /** A phone that remembers nothing, or what an earlier one of this test did. */
    async startPhone(providers: (Provider | EnvironmentProviders)[] = [], store = new MemoryStore()) {
      TestBed.resetTestingModule();
      await endClients();
      TestBed.configureTestingModule({
        providers: [
          provideHttpClient(withFetch(), withInterceptors([headerInterceptor, errorInterceptor, unpacked])),
          provideRouter([]),
          provideShell('browser'),
          provideTextsIn('en'),
          { provide: KeyValueStore, useValue: store },
          { provide: RealtimeDatabase, useClass: WatchedDatabase },
          providers,
        ],
      });
      return store;
    },

    /** The app as it is once this person has signed in, without the events. */
    async signIn(person: string) {
      const body = { email: `${person}@tovelo.test`, password: 'tovelo1234' };
      const answer = await city.ask('POST', '/login', { body });
      const { user, token, firebase_token } = answer.body as LoginResponse;
      await TestBed.inject(UserService).saveSignIn(user, token);
      await (await TestBed.inject(RealtimeDatabase).open()).signIn(firebase_token);
      return user;
    },

    /** The app as it is when somebody who has signed in on this phone opens it again. */
    async openAgain() {
      const authorization = `Bearer ${await TestBed.inject(UserService).getAuthToken()}`;
      const answer = await city.ask('GET', '/firebase-custom-token', { headers: { authorization } });
      await (await TestBed.inject(RealtimeDatabase).open()).signIn(answer.body as string);
    },

    followed: () => (TestBed.inject(RealtimeDatabase) as WatchedDatabase).followed.toSorted(),

    async close() {
      await endClients();
      Object.assign(environment, usual);
      await city.close();
    },
  };
}

const endClients = () => Promise.all(getApps().map((app) => deleteApp(app)));
