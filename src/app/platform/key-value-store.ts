import { Injectable, inject } from '@angular/core';

import { nativePlugin } from './native-plugin';
import { Shell } from './shell';

/** Where the app remembers things between launches: a database of the device, or the browser's own. */
@Injectable({
  providedIn: 'root',
  useFactory: () => new PatientStore(inject(Shell).isNative ? new DeviceStore() : new BrowserStore()),
})
export abstract class KeyValueStore {
  /** The values in the order of the keys; null where nothing is stored. */
  abstract read(keys: readonly string[]): Promise<unknown[]>;
  abstract write(key: string, value: unknown): Promise<void>;
  abstract remove(keys: readonly string[]): Promise<void>;
  abstract keys(): Promise<string[]>;
  abstract clear(): Promise<void>;
}

/** For tests: `{ provide: KeyValueStore, useClass: MemoryStore }`. */
@Injectable()
export class MemoryStore extends KeyValueStore {
  private readonly values = new Map<string, unknown>();

  override read(keys: readonly string[]): Promise<unknown[]> {
    return Promise.resolve(keys.map((key) => structuredClone(this.values.get(key) ?? null)));
  }

  override write(key: string, value: unknown): Promise<void> {
    this.values.set(key, structuredClone(value));
    return Promise.resolve();
  }

  override remove(keys: readonly string[]): Promise<void> {
    for (const key of keys) this.values.delete(key);
    return Promise.resolve();
  }

  override keys(): Promise<string[]> {
    return Promise.resolve([...this.values.keys()]);
  }

  override clear(): Promise<void> {
    this.values.clear();
    return Promise.resolve();
  }
}

/** Remembers until the app closes what the store can't write, for example with a full disk. */
class PatientStore extends KeyValueStore {
  /** Null for what couldn't be removed. */
  private readonly refused = new Map<string, unknown>();

  constructor(private readonly store: KeyValueStore) {
    super();
  }

  override async read(keys: readonly string[]): Promise<unknown[]> {
    const stored = await this.store.read(keys);
    return keys.map((key, i) => (this.refused.has(key) ? structuredClone(this.refused.get(key)) : stored[i]));
  }

  override write(key: string, value: unknown): Promise<void> {
    return this.change([key], value ?? null, () => this.store.write(key, value));
  }

  override remove(keys: readonly string[]): Promise<void> {
    return this.change(keys, null, () => this.store.remove(keys));
  }

  override async keys(): Promise<string[]> {
    const all = new Set([...(await this.store.keys()), ...this.refused.keys()]);
    return [...all].filter((key) => this.refused.get(key) !== null);
  }

  override async clear(): Promise<void> {
    await this.change(await this.keys(), null, () => this.store.clear());
  }

  private async change(keys: readonly string[], value: unknown, store: () => Promise<void>): Promise<void> {
    try {
      await store();
      for (const key of keys) this.refused.delete(key);
    } catch (error) {
      console.warn('this device stores nothing more', error);
      for (const key of keys) this.refused.set(key, structuredClone(value));
    }
  }
}

/**
 * Chrome may bring a long answer only after the end of its transaction. Where it has lost the file of a long value, that
 * counts as none, and takes no other answer along.
 */
const answer = <T>(request: IDBRequest<T>) =>
  new Promise<T | undefined>((resolve) => {
    request.onsuccess = () => resolve(request.result);
    request.onerror = (event) => {
      event.preventDefault();
      resolve(undefined);
    };
  });

type Step<T> = (values: IDBObjectStore) => T | Promise<T>;

/** Everything that a step asks for goes into one transaction. */
function inTransaction<T>(database: IDBDatabase, mode: IDBTransactionMode, step: Step<T>): Promise<T> {
  return new Promise((resolve, reject) => {
    const transaction = database.transaction('values', mode);
    const result = step(transaction.objectStore('values'));
    // Safari freezes pages that are left: an open transaction would block every later page.
    transaction.commit();
    transaction.oncomplete = () => resolve(result);
    transaction.onabort = () => reject(transaction.error ?? new Error('The store gave up.'));
  });
}

/**
 * One table in one IndexedDB database, whose name and shape the tools know too. Where the browser
 * keeps nothing, as with blocked storage, the app remembers until it closes.
 */
export class BrowserStore extends MemoryStore {
  private database?: Promise<IDBDatabase | undefined>;
  private readonly ended = new Set<IDBDatabase>();

  override read(keys: readonly string[]): Promise<unknown[]> {
    return this.run(
      'readonly',
      (values) => Promise.all(keys.map(async (key) => (await answer<unknown>(values.get(key))) ?? null)),
      () => super.read(keys),
    );
  }

  override write(key: string, value: unknown): Promise<void> {
    return this.run(
      'readwrite',
      (values) => void values.put(value, key),
      () => super.write(key, value),
    );
  }

  override remove(keys: readonly string[]): Promise<void> {
    return this.run(
      'readwrite',
      (values) => keys.forEach((key) => values.delete(key)),
      () => super.remove(keys),
    );
  }

  override keys(): Promise<string[]> {
    return this.run(
      'readonly',
      (values) => answer(values.getAllKeys()) as Promise<string[]>,
      () => super.keys(),
    );
  }

  override clear(): Promise<void> {
    return this.run(
      'readwrite',
      (values) => void values.clear(),
      () => super.clear(),
    );
  }

  private async run<T>(mode: IDBTransactionMode, step: Step<T>, inMemory: () => Promise<T>): Promise<T> {
    const database = await this.open();
    if (!database) return inMemory();
    try {
      return await inTransaction(database, mode, step);
    } catch (error) {
      // Safari may end connections while the page is in the background, and tells so after its first steps have failed.
      // A write that had begun isn't done again: such writes fail in any order, and an older value could win.
      if (mode === 'readwrite' && (error as Error).name !== 'InvalidStateError') throw error;
      this.end(database);
      const next = await this.open();
      return next ? inTransaction(next, mode, step) : inMemory();
    }
  }

  /** The next step opens a new connection. */
  private end(database: IDBDatabase): void {
    if (this.ended.has(database)) return;
    this.ended.add(database);
    database.close();
    this.database = undefined;
  }

  private open(): Promise<IDBDatabase | undefined> {
    this.database ??= this.connect(globalThis)
      .catch((error: unknown) => {
        if (!this.ended.size) throw error;
        // Safari may have ended the store itself. Only a new document reaches the next one.
        return this.connect(newDocument());
      })
      .catch((error: unknown) => {
        console.warn('this browser keeps nothing', error);
        return undefined;
      });
    return this.database;
  }

  private connect(place: Pick<Window, 'indexedDB'>): Promise<IDBDatabase> {
    return new Promise((resolve, reject) => {
      const request = place.indexedDB.open('tovelo', 1);
      request.onupgradeneeded = () => request.result.createObjectStore('values');
      request.onerror = () => reject(request.error!);
      request.onsuccess = () => {
        const database = request.result;
        // The browser may end a connection, or another tab need it ended.
        database.onclose = database.onversionchange = () => this.end(database);
        resolve(database);
      };
    });
  }
}

/** It stays, as its connections end with it. */
function newDocument(): Window {
  const frame = document.createElement('iframe');
  frame.hidden = true;
  document.body.append(frame);
  return frame.contentWindow!;
}

interface DatabasePlugin {
  get(options: { keys: readonly string[] }): Promise<{ values: (string | null)[] }>;
  set(options: { key: string; value: string }): Promise<void>;
  remove(options: { keys: readonly string[] }): Promise<void>;
  keys(): Promise<{ keys: string[] }>;
  clear(): Promise<void>;
}

/**
 * The device's SQLite database, which keeps every value as JSON text. Where it can't be opened, or the shell
 * lacks it, the web view's own store has to do, which the system may empty.
 */
class DeviceStore extends BrowserStore {
  private readonly load = nativePlugin<DatabasePlugin>('KeyValueDatabase');
  private device?: Promise<DatabasePlugin | undefined>;

  override async read(keys: readonly string[]): Promise<unknown[]> {
    const database = await this.plugin();
    if (!database) return super.read(keys);
    const { values } = await database.get({ keys });
    return values.map((value) => (value === null ? null : (JSON.parse(value) as unknown)));
  }

  override async write(key: string, value: unknown): Promise<void> {
    const database = await this.plugin();
    return database ? database.set({ key, value: JSON.stringify(value ?? null) }) : super.write(key, value);
  }

  override async remove(keys: readonly string[]): Promise<void> {
    const database = await this.plugin();
    return database ? database.remove({ keys }) : super.remove(keys);
  }

  override async keys(): Promise<string[]> {
    const database = await this.plugin();
    return database ? (await database.keys()).keys : super.keys();
  }

  override async clear(): Promise<void> {
    const database = await this.plugin();
    return database ? database.clear() : super.clear();
  }

  private plugin(): Promise<DatabasePlugin | undefined> {
    this.device ??= this.load()
      .then(async (database) => {
        await database.get({ keys: [] });
        return database;
      })
      .catch((error: unknown) => {
        console.warn('database of the device', error);
        return undefined;
      });
    return this.device;
  }
}
