import { Injectable } from '@angular/core';
import { Observable, ReplaySubject } from 'rxjs';

import { environment } from '@/core/environment';

import type { Client, Range } from './client';
import { Updates, withoutUndefined } from './updates';

interface Snapshot {
  key: string | null;
  val(): unknown;
  forEach(each: (child: Snapshot) => boolean | void): boolean;
}

function children<T>(node: Snapshot): { key: string; record: T }[] {
  const found: { key: string; record: T }[] = [];
  // The client turns small whole-number keys into a list with holes; its children are sound.
  node.forEach((child) => {
    found.push({ key: child.key!, record: child.val() as T });
  });
  return found;
}

/**
 * The live database behind a door of a few operations. The client comes over the network with the first of them,
 * so a visitor who never signs in doesn't pay for it.
 */
@Injectable({ providedIn: 'root' })
export class RealtimeDatabase {
  private opening?: Promise<Client>;
  private readonly ready = new ReplaySubject<Client>(1);

  /** The client once something has needed it; asking for this doesn't load it. */
  readonly opened: Observable<Client> = this.ready.asObservable();

  open(): Promise<Client> {
    this.opening ??= this.load();
    return this.opening;
  }

  async update(values: Updates): Promise<void> {
    await (await this.open()).update(withoutUndefined(values));
  }

  async set(path: string, value: unknown): Promise<void> {
    await (await this.open()).set(path, withoutUndefined(value));
  }

  async remove(path: string): Promise<void> {
    await (await this.open()).remove(path);
  }

  async readValue<T>(path: string): Promise<T | null> {
    return (await (await this.open()).read(path)).val() as T | null;
  }

  /** The records as they were written. */
  async readList<T>(path: string, range?: Range): Promise<T[]> {
    return children<T>(await (await this.open()).read(path, range)).map(({ record }) => record);
  }

  value<T>(path: string): Observable<T | null> {
    return this.listen(path, undefined, (node) => node.val() as T | null);
  }

  /** The records, each with its key as `id`. */
  list<T>(path: string, range?: Range): Observable<(T & { id: string })[]> {
    return this.listen(path, range, (node) => children<T>(node).map(({ key, record }) => ({ ...record, id: key })));
  }

  private listen<T>(path: string, range: Range | undefined, read: (node: Snapshot) => T): Observable<T> {
    return new Observable<T>((subscriber) => {
      this.open().then(
        (client) => {
          if (subscriber.closed) return;
          subscriber.add(
            client.listen(
              path,
              range,
              (node) => subscriber.next(read(node)),
              (error) => subscriber.error(error),
            ),
          );
        },
        (error: unknown) => subscriber.error(error),
      );
    });
  }

  private async load(): Promise<Client> {
    try {
      const client = (await import('./client')).openClient(environment);
      this.ready.next(client);
      return client;
    } catch (error) {
      this.opening = undefined;
      throw error;
    }
  }
}
