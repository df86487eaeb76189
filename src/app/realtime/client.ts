// The only file that knows the realtime client. It is loaded when somebody needs it, never at the first visit.
import { initializeApp } from 'firebase/app';
import {
  type AuthError,
  browserLocalPersistence,
  connectAuthEmulator,
  inMemoryPersistence,
  initializeAuth,
  onAuthStateChanged,
  onIdTokenChanged,
  setPersistence,
  signInWithCustomToken,
  signOut,
} from 'firebase/auth';
import {
  DataSnapshot,
  QueryConstraint,
  endAt,
  equalTo,
  get,
  getDatabase,
  goOffline,
  goOnline,
  limitToLast,
  onChildAdded,
  onChildChanged,
  onChildRemoved,
  onDisconnect,
  onValue,
  orderByChild,
  orderByKey,
  query,
  ref,
  remove,
  runTransaction,
  set,
  update,
} from 'firebase/database';

import { Environment } from '@/core/environment';
import { Id } from '@/core/records/common';

import { Updates } from './updates';

/** Which children of a node: the last so many, by key or by a child, up to a key; or those with this child. */
export interface Range {
  by?: string;
  is?: Id;
  last?: number;
  until?: string;
}

/** False in browsers that block the data of sites, where even looking at it throws. */
function isStoreAllowed(): boolean {
  try {
    return !!localStorage;
  } catch {
    return false;
  }
}

export type Client = ReturnType<typeof openClient>;

export function openClient({ firebase }: Environment) {
  const app = initializeApp(firebase);
  // Keeps the sign-in for the next run. Not in IndexedDB, which the client reads every second: a page that Safari
  // freezes amid that would keep the next one waiting.
  const persistence = isStoreAllowed() ? browserLocalPersistence : inMemoryPersistence;
  const auth = initializeAuth(app, { persistence: [persistence, inMemoryPersistence] });
  if (firebase.authUrl) connectAuthEmulator(auth, firebase.authUrl, { disableWarnings: true });
  const database = getDatabase(app);

  const part = (path: string, { by, is, last, until }: Range = {}) => {
    const limits: QueryConstraint[] = [];
    if (by || last || until) limits.push(by ? orderByChild(by) : orderByKey());
    if (is !== undefined) limits.push(equalTo(is));
    if (until) limits.push(endAt(until));
    if (last) limits.push(limitToLast(last));
    return query(ref(database, path), ...limits);
  };

  /** Running transactions, each with its path. */
  const changes = new Map<Promise<unknown>, string>();

  return {
    read: (path: string, range?: Range) => get(part(path, range)),
    listen: (
      path: string,
      range: Range | undefined,
      next: (now: DataSnapshot) => void,
      failed: (error: Error) => void,
    ) => onValue(part(path, range), next, failed),
    /**
     * The children in their order, without those that can't be read: others write them. Only what has changed is read
     * anew; the others stay the same objects.
     */
    listenToChildren: <T>(
      path: string,
      range: Range | undefined,
      read: (child: DataSnapshot) => T,
      next: (now: T[]) => void,
      failed: (error: Error) => void,
    ) => {
      const asked = part(path, range);
      const held = new Map<string, T>();
      const keep = (child: DataSnapshot) => {
        try {
          held.set(child.key!, read(child));
        } catch (error) {
          held.delete(child.key!);
          console.warn('a record that can’t be read', `${path}/${child.key}`, error);
        }
      };
      // `onValue` last: it fires after the events of the children.
      const stops = [
        onChildAdded(asked, keep),
        onChildChanged(asked, keep),
        onChildRemoved(asked, (child) => void held.delete(child.key!)),
        onValue(
          asked,
          (whole) => {
            const now: T[] = [];
            whole.forEach(({ key }) => {
              if (held.has(key)) now.push(held.get(key)!);
            });
            next(now);
          },
          failed,
        ),
      ];
      return () => stops.forEach((stop) => stop());
    },
    update: async (values: Updates) => {
      const isWritten = (path: string) => Object.keys(values).some((branch) => `${path}/`.startsWith(`${branch}/`));
      // Waits for transactions on these paths: writing over one breaks it off, and after the second time it never
      // settles.
      for (const [change, path] of changes) if (isWritten(path)) await change.catch(() => undefined);
      await update(ref(database), values);
    },
    /** Writes what the step makes of the present value, also when that changes meanwhile; undefined leaves it. */
    change: async <T>(path: string, step: (now: T | null) => T | undefined) => {
      const change = runTransaction(ref(database, path), step, { applyLocally: false });
      changes.set(change, path);
      return (await change.finally(() => changes.delete(change))).committed;
    },
    set: (path: string, value: unknown) => set(ref(database, path), value),
    remove: (path: string) => remove(ref(database, path)),
    whenGone: (path: string, value: unknown) => onDisconnect(ref(database, path)).set(value),
    onConnection: (next: (isOpen: boolean) => void) =>
      onValue(ref(database, '.info/connected'), (now) => next(now.val() === true)),
    /** How far the server's clock is ahead of this device's, in milliseconds. */
    onClock: (next: (ahead: number) => void) =>
      onValue(ref(database, '.info/serverTimeOffset'), (now) => next(Number(now.val()) || 0)),
    reconnect: () => {
      goOffline(database);
      goOnline(database);
    },
    /** Whether the database answers this person without a socket. */
    answers: async () => {
      const token = await auth.currentUser?.getIdToken();
      const ping = `${ref(database, 'connection/ping').toString()}.json?auth=${token}`;
      return !!token && (await fetch(ping, { signal: AbortSignal.timeout(2000) })).ok;
    },
    signIn: async (token: string) => {
      try {
        await setPersistence(auth, persistence);
        return await signInWithCustomToken(auth, token);
      } catch (error) {
        // A device that won't store the sign-in keeps it until the app closes.
        if (!(error instanceof DOMException) && (error as AuthError).code !== 'auth/internal-error') throw error;
        await setPersistence(auth, inMemoryPersistence);
        return signInWithCustomToken(auth, token);
      }
    },
    signOut: () => signOut(auth),
    /** Resolves once somebody is signed in, or when patience ends. */
    signedIn: (patience: number) =>
      new Promise<void>((resolve) => {
        const stop = onAuthStateChanged(auth, (user) => user && end());
        const limit = Number.isFinite(patience) ? setTimeout(() => end(), patience) : undefined;
        const end = () => {
          stop();
          clearTimeout(limit);
          resolve();
        };
      }),
    isSignedIn: () => !!auth.currentUser,
    /** Calls `next` with the user's token, and with each new one: a token lasts an hour. */
    onToken: (next: (token: string) => void, failed: (error: Error) => void) =>
      onIdTokenChanged(auth, (user) => void user?.getIdToken().then(next, failed), failed),
    renewToken: async () => void (await auth.currentUser?.getIdToken(true)),
    onSignIn: (next: (signedIn: boolean) => void, failed: (error: Error) => void) =>
      onAuthStateChanged(auth, (user) => next(!!user), failed),
  };
}
