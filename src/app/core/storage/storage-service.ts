import { Injectable, inject } from '@angular/core';

import { KeyValueStore } from '@/platform/key-value-store';

/** Everything that the app remembers between launches. Callers write whole keys; only `getMulti` adds the prefix. */
@Injectable({ providedIn: 'root' })
export class StorageService {
  private readonly store = inject(KeyValueStore);

  async get<T>(key: string): Promise<T | null> {
    return (await this.store.read([key]))[0] as T | null;
  }

  /** A list, or null for whatever else may stand there. */
  async getList<T>(key: string): Promise<T[] | null> {
    const stored = fromText(await this.get<T[]>(key));
    return Array.isArray(stored) ? stored.filter((entry) => entry !== null && entry !== undefined) : null;
  }

  /** A record with its fields, or null for whatever else may stand there. */
  async getRecord<T extends object>(key: string): Promise<T | null> {
    const stored = fromText(await this.get<T>(key));
    return typeof stored === 'object' && !Array.isArray(stored) ? stored : null;
  }

  /** A text, or null for whatever else may stand there. */
  async getText(key: string): Promise<string | null> {
    const stored = await this.get<string>(key);
    return typeof stored === 'string' ? stored : null;
  }

  async set(key: string, value: unknown): Promise<void> {
    await this.store.write(key, value);
  }

  async remove(key: string): Promise<void> {
    await this.store.remove([key]);
  }

  keys(): Promise<string[]> {
    return this.store.keys();
  }

  /** Deletes every key that holds the fragment anywhere. */
  async removeKey(fragment: string): Promise<void> {
    await this.store.remove((await this.store.keys()).filter((key) => key.includes(fragment)));
  }

  clear(): Promise<void> {
    return this.store.clear();
  }

  /** Reads many values at the cost of one: `getMulti(['token', 'locale'])`. */
  async getMulti<Name extends string>(names: readonly Name[]): Promise<Record<Name, unknown>> {
    const values = await this.store.read(names.map((name) => `tovelo:${name}`));
    return Object.fromEntries(names.map((name, i) => [name, values[i]])) as Record<Name, unknown>;
  }

  removeMulti(keys: readonly string[]): Promise<void> {
    return this.store.remove(keys);
  }
}

/** Some lists and records are kept as JSON text. */
function fromText<T>(stored: T): T | null {
  if (typeof stored !== 'string') return stored;
  try {
    return JSON.parse(stored) as T;
  } catch {
    return null;
  }
}
