import { Injectable, inject } from '@angular/core';
import { Observable, ReplaySubject } from 'rxjs';

import { MissingCode } from '@/core/device/missing-code';
import { environment } from '@/core/environment';
import { followClock, serverNow } from '@/core/server-now';
import { UserService } from '@/core/user/user-service';

import type { Client, Range } from './client';
import { Updates, withoutParts, withoutUndefined } from './updates';

const longestWait = 10_000;

/** The database has refused: this person may not read or write there. */
export const isRefusal = (error: unknown): boolean => /permission/i.test((error as Error).message);

interface Snapshot {
  key: string | null;
  val(): unknown;
  forEach(each: (child: Snapshot) => boolean | void): boolean;
}

/** Nobody types or orders as much. Longer values are cut off, as they could block the app. */
const longestText = 10_000;
const longestList = 1000;

function valueOf<T>(node: Snapshot): T {
  const short = (value: unknown): unknown => {
    if (typeof value === 'string') return value.slice(0, longestText);
    if (typeof value !== 'object' || value === null) return value;
    if (Array.isArray(value)) value.length = Math.min(value.length, longestList);
    const parts = value as Record<string, unknown>;
    for (const name of Object.keys(parts)) parts[name] = short(parts[name]);
    return parts;
  };
  return short(node.val()) as T;
}

/**
 * The live database, by a few operations. Its client is loaded with the first of them, so a visitor who never signs in
 * doesn't pay for it.
 */
@Injectable({ providedIn: 'root' })
export class RealtimeDatabase {
  private readonly missingCode = inject(MissingCode);
  private readonly userService = inject(UserService);

  private opening?: Promise<Client>;
  private readonly ready = new ReplaySubject<Client>(1);

  /** The client once something has needed it; asking for this doesn't load it. */
  readonly opened: Observable<Client> = this.ready.asObservable();

  open(): Promise<Client> {
    this.opening ??= this.load();
    return this.opening;
  }

  /** The server's time, by which everything in the database is ordered; clocks of phones go wrong. */
  now(): number {
    return serverNow();
  }

  async update(values: Updates): Promise<void> {
    await (await this.enter()).update(withoutUndefined(withoutParts(values)));
  }

  async set(path: string, value: unknown): Promise<void> {
    await (await this.enter()).set(path, withoutUndefined(value));
  }

  /**
   * Writes what the step makes of the present value; undefined leaves it. Answers whether anything was written. The
   * step may run several times: with null at first, and again when others write meanwhile.
   */
  async change<T>(path: string, step: (now: T | null) => T | undefined): Promise<boolean> {
    return (await this.enter()).change(path, step);
  }

  async remove(path: string): Promise<void> {
    await (await this.enter()).remove(path);
  }

  async readValue<T>(path: string): Promise<T | null> {
    return valueOf(await (await this.enter()).read(path));
  }

  /** The records as they were written, unless `read` makes more of each and its key. */
  async readList<T>(path: string, range?: Range, read = (record: T, _key: string) => record): Promise<T[]> {
    const found: T[] = [];
    // The client turns small whole-number keys into a list with holes; its children are sound.
    (await (await this.enter()).read(path, range)).forEach((child) => {
      found.push(read(valueOf(child), child.key));
    });
    return found;
  }

  value<T>(path: string): Observable<T | null> {
    return this.listen((client, next, failed) => client.listen(path, undefined, (node) => next(valueOf(node)), failed));
  }

  /**
   * The records, each with its key as `id`. `whole` mends parts that others have written wrongly.
   * Between two emissions a record that didn't change stays the same object.
   */
  list<T>(
    path: string,
    range?: Range,
    whole: (record: T) => T = (record) => record,
  ): Observable<(T & { id: string })[]> {
    const read = (child: Snapshot) => {
      const record = valueOf<T>(child);
      if (typeof record !== 'object') throw new TypeError(`No record: ${String(record)}`);
      return { ...whole(record), id: child.key! };
    };
    return this.listen((client, next, failed) => client.listenToChildren(path, range, read, next, failed));
  }

  /** The token for the database's web addresses: after the sign-in, and after each renewal. */
  tokens(): Observable<string> {
    return this.listen((client, next, failed) => client.onToken(next, failed));
  }

  async renewToken(): Promise<void> {
    await (await this.enter()).renewToken();
  }

  /** Begins once somebody is signed in, however long the line is away before. */
  private listen<T>(
    begin: (client: Client, next: (now: T) => void, failed: (error: Error) => void) => () => void,
  ): Observable<T> {
    return new Observable<T>((subscriber) => {
      this.missingCode
        .need(() => this.enter(Infinity))
        .then((client) => {
          if (subscriber.closed) return;
          subscriber.add(
            begin(
              client,
              (now) => subscriber.next(now),
              (error) => subscriber.error(error),
            ),
          );
        })
        .catch((error: unknown) => subscriber.error(error));
    });
  }

  /** Waits for the realtime sign-in: a tapped notification opens its page before that, and would be refused. */
  private async enter(patience = longestWait): Promise<Client> {
    const client = await this.open();
    if (!client.isSignedIn() && (await this.userService.getCurrentUser())?.id) await client.signedIn(patience);
    return client;
  }

  private async load(): Promise<Client> {
    try {
      const client = (await import('./client')).openClient(environment);
      client.onClock(followClock);
      this.ready.next(client);
      return client;
    } catch (error) {
      this.opening = undefined;
      throw error;
    }
  }
}
