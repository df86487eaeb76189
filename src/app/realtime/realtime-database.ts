import { Injectable, inject } from '@angular/core';
import { Observable, ReplaySubject } from 'rxjs';

import { environment } from '@/core/environment';
import { UserService } from '@/core/user/user-service';

import type { Client, Range } from './client';
import { Updates, withoutUndefined } from './updates';

const patience = 10_000;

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
  private readonly userService = inject(UserService);

  private opening?: Promise<Client>;
  private readonly ready = new ReplaySubject<Client>(1);

  /** The client once something has needed it; asking for this doesn't load it. */
  readonly opened: Observable<Client> = this.ready.asObservable();

  open(): Promise<Client> {
    this.opening ??= this.load();
    return this.opening;
  }

  async update(values: Updates): Promise<void> {
    await (await this.enter()).update(withoutUndefined(values));
  }

  async set(path: string, value: unknown): Promise<void> {
    await (await this.enter()).set(path, withoutUndefined(value));
  }

  async remove(path: string): Promise<void> {
    await (await this.enter()).remove(path);
  }

  async readValue<T>(path: string): Promise<T | null> {
    return (await (await this.enter()).read(path)).val() as T | null;
  }

  /** The records as they were written. */
  async readList<T>(path: string, range?: Range): Promise<T[]> {
    return children<T>(await (await this.enter()).read(path, range)).map(({ record }) => record);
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
      this.enter().then(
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

  /**
   * A tapped notification opens its page before the realtime sign-in is through. The database turns down
   * whoever comes early, so that page's questions wait.
   */
  private async enter(): Promise<Client> {
    const client = await this.open();
    if (!client.isSignedIn() && (await this.userService.getCurrentUser())?.id) await client.signedIn(patience);
    return client;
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
