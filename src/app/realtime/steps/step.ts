import { inject } from '@angular/core';
import { Observable, Subject, firstValueFrom } from 'rxjs';

import { Failures } from '@/core/feedback/failures';
import { answered, quietly } from '@/core/http/api';
import { Id, noAnswer } from '@/core/records/common';

import { isDenied } from '../denials';
import { RealtimeDatabase, isRefusal } from '../realtime-database';
import { Rs } from '../realtime-paths';
import { unfinished } from '../unfinished';

/** What somebody wants a record to become, as it is noted on the device. */
export interface Step<T, W> {
  /** The record at the time of the tap. */
  record: T;
  to: W;
  /** The same for each try, so that a message that is written again takes the place of the first. */
  messageId: string;
  tappedAt: number;
  /** Why an order is cancelled, or what a leaving deliverer says. */
  reason?: string;
  /** Writes no message into its room. */
  isSilent?: boolean;
  /** The key of the new deliverer's room, by which the backend also recognises a repeated request. */
  room?: string;
  /** Another step of this record whose answer was lost: if this one never arrives, everybody has to hear of that. */
  before?: Step<T, W>;
}

/** What a kind of step does in the backend and in the live database. */
export interface StepKind<T, W, A> {
  /** When the same phone repeats it, the backend answers as it did the first time. `how` is only given then. */
  changeBackend: (step: Step<T, W>, how?: ReturnType<typeof answered>) => Observable<A>;
  isInBackend: (step: Step<T, W>) => Promise<boolean>;
  /**
   * Writes the step into the live database, once. Resolves to false when others have gone on since. `isAgain` means
   * that an earlier try may have done a part of it.
   */
  tellEverybody: (step: Step<T, W>, answer: A, isAgain: boolean) => Promise<boolean>;
  /** Writes what another phone has changed in the backend, but not in the live database. */
  catchUp?: (record: T) => Promise<unknown>;
}

/** The outcome, once the backend has the step. "untold": the live database doesn't have it yet, and will get it later. */
export interface Taken<A> {
  answer: A;
  outcome: 'told' | 'overtaken' | 'untold';
}

/**
 * Steps of one kind. Those of one record run one after the other, also across windows. Each is noted on the device until
 * everybody has been told: after a lost answer, a broken line or a closed app `finish` asks whether the backend has it,
 * and goes on.
 */
export function stepsOf<T extends { id?: Id }, W, A>(name: string, kind: StepKind<T, W, A>) {
  const database = inject(RealtimeDatabase);
  const failures = inject(Failures);
  const rs = inject(Rs);
  const notes = unfinished<Step<T, W>>(`${name}_to`);
  const left = new Subject<void>();

  /** Rejects when the backend refuses, or nobody knows whether it has taken the step. */
  function take(record: T, to: W, more: Pick<Step<T, W>, 'reason' | 'isSilent' | 'room'> = {}): Promise<Taken<A>> {
    return notes.begin(record.id!, async (note) => {
      const held = await note.read();
      const isAgain = JSON.stringify(held?.to) === JSON.stringify(to);
      const step: Step<T, W> = { record, to, messageId: rs.getChatMessageId(''), tappedAt: Date.now(), ...more };
      if (held && isAgain) {
        // By the same keys, backend and room recognise it. And the record of this tap may already show the step.
        step.record = held.record;
        step.messageId = held.messageId;
        step.room = held.room;
      }
      if (held) step.before = isAgain ? held.before : held;
      await note.write(step);

      let answer: A;
      try {
        answer = await changeBackend(step, !isAgain).catch(async (reason: unknown) => {
          if (!isAgain || !more.room || !isDenied(reason)) throw reason;
          // Others have chosen since. The backend takes the key of a room only once, so this is a choice of its own.
          step.room = more.room;
          await note.write(step);
          return changeBackend(step, true);
        });
      } catch (reason) {
        failures.tell(reason, { creates: true });
        const { before } = step;
        if (isDenied(reason)) {
          await (before ? note.write(before) : note.remove());
          void catchUp(record);
        }
        if (before || !isDenied(reason)) left.next();
        throw reason;
      }

      try {
        const isNewest = await kind.tellEverybody(step, answer, isAgain);
        await note.done();
        // Whoever went on since then tells of that, unless they are cut off.
        if (!isNewest) void catchUp(record);
        return { answer, outcome: isNewest ? 'told' : 'overtaken' };
      } catch (error) {
        console.warn('telling of a step', error);
        left.next();
        return { answer, outcome: 'untold' };
      }
    });
  }

  function finish(): Promise<void> {
    return notes.finish(async (step, note) => {
      const goOn = async (one = step): Promise<boolean> => {
        if (!(await kind.isInBackend(one))) {
          if (one.before) await goOn(one.before);
          // It may still arrive: `catchUp` looks once more.
          return false;
        }
        // The backend is asked for the step a second time for its answer, which the live database needs.
        return kind.tellEverybody(one, await changeBackend(one, false), true);
      };
      const isNewest = await goOn().catch(async (error: unknown) => {
        if (!(await isFinal(error))) throw error;
      });
      await (isNewest ? note.done() : note.remove());
      // What others did since then stays. But an earlier change of this phone may still be missing.
      if (!isNewest) void catchUp(step.record);
    });
  }

  /** Whether this user has no part in the record any more. Before the sign-in, the live database refuses everybody. */
  async function isFinal(error: unknown): Promise<boolean> {
    return isDenied(error) || (isRefusal(error) && (await database.open()).isSignedIn());
  }

  /** Repeats a request whose answer was lost, at once; later `finish` goes on. Only the tap itself shows its error. */
  async function changeBackend(step: Step<T, W>, isTapped: boolean, tries = 3): Promise<A> {
    try {
      return await firstValueFrom(kind.changeBackend(step, isTapped ? undefined : quietly(answered())));
    } catch (reason) {
      if (reason !== noAnswer || tries === 1) throw reason;
      await new Promise((resolve) => setTimeout(resolve, 1000));
      return changeBackend(step, false, tries - 1);
    }
  }

  /** Never rejects: this user may not be allowed to read the record any more. */
  async function catchUp(record: T): Promise<void> {
    await kind.catchUp?.(record).catch((error: unknown) => console.warn('what others have changed', error));
  }

  /** `left` emits when something is left to finish although the line is up. */
  return { take, finish, catchUp, left: left.asObservable() };
}
