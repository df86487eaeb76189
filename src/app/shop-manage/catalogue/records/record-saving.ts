import { inject } from '@angular/core';
import { FormGroup } from '@angular/forms';
import { NavController } from '@ionic/angular/nav-controller';
import { TranslateService } from '@ngx-translate/core';
import { Observable, concat, first, map, of, switchMap } from 'rxjs';

import { AlertService } from '@/core/feedback/alert-service';
import { Id, noAnswer } from '@/core/records/common';
import { Busy, busy } from '@/shared/once/busy';
import { changedByBoth, changesOf, isSame, merge, storedOf } from '@/shared/once/merge';
import { leaving } from '@/shared/once/way-back';

import { nameOf } from '../fields/editor-field';

/**
 * What to do when a request that creates something gets no answer: it may have worked. Before `form` is sent again,
 * `find` looks for the record, and `update` adds what was typed since. Where new records can't be told from older ones,
 * people are led to the `list` to look for themselves.
 */
export type Creation<T> =
  | { form: object; find: () => Observable<{ id?: Id } | undefined>; update: (id: Id) => Observable<T> }
  | { list: string };

/**
 * Looks for what was sent among a list's rows. They may have its name in the reader's language, and hold only some of
 * its fields: reads each one of these `names` by itself.
 */
export const findSent = <T extends object>(
  rows: Observable<{ id?: Id }[]>,
  names: unknown[],
  read: (id: Id) => Observable<T>,
  sent: object,
): Observable<T | undefined> =>
  rows.pipe(
    map((all) => all.filter((one) => names.some((name) => isSame(one, { name })))),
    switchMap((named) => concat(...named.map(({ id }) => read(id!)))),
    first((one) => isSame(one, sent), undefined),
  );

/** A change of a record that the backend takes only whole. */
export interface Change<R, T> {
  /** As it was loaded. */
  before: Partial<R>;
  mine: R;
  /** Reads it again. */
  theirs: () => Observable<R>;
  write: (merged: R) => Observable<T>;
  done: (answer: T) => unknown;
  /** Gives the names of the fields that others have changed, too. */
  form?: FormGroup;
}

export interface RecordSaving {
  /** An action is under way; another one waits for its answer. */
  readonly submitting: Busy;
  /** Sends once. After a failure, which has been shown, all stays as it was. */
  send<T>(action: () => Observable<T>, done: (answer: T) => unknown, creation?: Creation<T>): Promise<void>;
  /** Keeps what others have changed meanwhile, and asks people where both have changed the same. */
  update<R extends object, T>(change: Change<R, T>): Promise<void>;
}

/** Names for what has no single field on the screen. */
const lists: Partial<Record<string, string>> = { files: '이미지', option_sets: '옵션설정', translations: '언어' };

/** How editors store records. Call it where the page is built. */
export function recordSaving(): RecordSaving {
  const alerts = inject(AlertService);
  const navigation = inject(NavController);
  const translate = inject(TranslateService);
  const isLeft = leaving();
  let creates = false;
  const inDoubt = new WeakMap<object, () => Observable<{ id?: Id } | undefined>>();
  const submitting = busy({ overlay: true, creates: () => creates });

  const send: RecordSaving['send'] = async (action, done, creation) => {
    const typed = creation && 'form' in creation ? creation : undefined;
    const find = typed && inDoubt.get(typed.form);
    const act = () => {
      if (typed) inDoubt.delete(typed.form);
      return action();
    };
    let answer;
    try {
      answer = await submitting.run(() => {
        creates = !!creation;
        return find ? find().pipe(switchMap((sent) => (sent?.id ? typed.update(sent.id) : act()))) : act();
      });
    } catch (reason) {
      if (!creation || reason !== noAnswer) return;
      if (typed && !inDoubt.has(typed.form)) inDoubt.set(typed.form, typed.find);
      if ('list' in creation && !isLeft()) await navigation.navigateBack(creation.list, { replaceUrl: true });
      return;
    }
    await done(answer);
  };

  const ask = (names: PropertyKey[], form: FormGroup | undefined, goOn: () => unknown) => {
    const text = (key: string) => (key ? (translate.instant(key) as string) : '');
    const labelOf = (name: string) => (form && nameOf(form.controls[name])) || (lists[name] ?? '');
    const fields = names.map((name) => text(labelOf(String(name)))).filter(Boolean);
    const message = [...new Set(fields), text('내 변경 내용으로 저장하시겠습니까?')].join('\n');
    void alerts.confirm('그동안 다른 사람도 같은 항목을 변경했습니다', () => void goOn(), message, '저장');
  };

  /**
   * What was sent in earlier tries, by the record as it was loaded. Some of it may be stored although no answer came.
   */
  const tries = new WeakMap<object, object[]>();

  const update = <R extends object, T>(change: Change<R, T>, isAsked = false): Promise<void> => {
    const { before, mine, write, form } = change;
    const sent = (tries.get(before) ?? []) as Partial<R>[];
    tries.set(before, sent);
    return send(
      () =>
        change.theirs().pipe(
          switchMap((theirs): Observable<{ both: PropertyKey[] } | { answer: T }> => {
            // What an earlier try has stored is nobody else's change.
            const known = Object.assign({}, before, ...sent.map((one) => storedOf(theirs, one))) as Partial<R>;
            const both = isAsked ? [] : changedByBoth(known, mine, theirs);
            if (both.length) return of({ both });
            // A copy, as lists are edited in place.
            sent.push(structuredClone(changesOf(known, mine)));
            return write(merge(known, mine, theirs)).pipe(map((answer) => ({ answer })));
          }),
        ),
      (result) => ('both' in result ? ask(result.both, form, () => update(change, true)) : change.done(result.answer)),
    );
  };

  return { submitting, send, update };
}
