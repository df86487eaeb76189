import { inject } from '@angular/core';

import { Id } from '@/core/records/common';
import { StorageService } from '@/core/storage/storage-service';
import { UserService } from '@/core/user/user-service';

import { Turns } from './turns';

/**
 * The place on the device for one piece of unfinished work. Errors of the storage are ignored. `write` and `remove`
 * reject once somebody else has signed in, who would be refused: the work goes on when its owner is back.
 */
export interface Note<T> {
  read(): Promise<T | null>;
  write(what: T): Promise<void>;
  /** Gives the work up. */
  remove(): Promise<void>;
  /** The work has succeeded, whoever is signed in by now. */
  done(): Promise<void>;
}

/**
 * Work that others wait for, stored on the device until it is done, as the line may break or the app close. Pieces for
 * the same id run one after the other, also across windows.
 *
 *   private readonly steps = unfinished<Step>('order_step');
 *
 *   await this.steps.begin(id, async (note) => {
 *     await note.write(step);
 *     await this.tell(step);
 *     await note.done();
 *   });
 *   // When the line or the app is back:
 *   await this.steps.finish(async (step, note) => …);
 */
export function unfinished<T extends object>(name: string) {
  const storage = inject(StorageService);
  const turns = inject(Turns);
  const users = inject(UserService);

  const home = async () => `tovelo:${name}:${(await users.getCurrentUser())?.id}:`;
  const warn = (error: unknown) => console.warn('noting', name, error);
  const at = (key: string): Note<T> => {
    const change = async (run: () => Promise<void>) => {
      if (!key.startsWith(await home())) throw new Error('Somebody else has signed in.');
      await run().catch(warn);
    };
    return {
      read: () => storage.getRecord<T>(key).catch(() => null),
      write: (what) => change(() => storage.set(key, what)),
      remove: () => change(() => storage.remove(key)),
      done: () => storage.remove(key).catch(warn),
    };
  };

  return {
    async begin<R>(id: Id, work: (note: Note<T>) => Promise<R>): Promise<R> {
      const key = `${await home()}${id}`;
      return turns.take(key, () => work(at(key)));
    },
    /** Goes on with all that is left. Rejects when some of it still can't be done. */
    async finish(goOn: (what: T, note: Note<T>) => Promise<void>): Promise<void> {
      const stem = await home();
      const keys = (await storage.keys()).filter((key) => key.startsWith(stem));
      const work = async (note: Note<T>) => {
        const what = await note.read();
        if (what) await goOn(what, note);
      };
      await Promise.all(keys.map((key) => turns.take(key, () => work(at(key)))));
    },
  };
}
