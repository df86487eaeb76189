import { inject } from '@angular/core';
import { FormGroup } from '@angular/forms';
import { NavController } from '@ionic/angular/nav-controller';
import { TranslateService } from '@ngx-translate/core';
import { Observable, firstValueFrom, switchMap } from 'rxjs';

import { AlertService } from '@/core/feedback/alert-service';
import { Id, noAnswer } from '@/core/records/common';
import { Busy, busy } from '@/shared/once/busy';
import { leaving } from '@/shared/once/way-back';

import { nameOf } from '../fields/editor-field';
import { changedByBoth, takeOver } from './others-changes';

/**
 * What creates or costs something may be done although no answer came. Before `form` is sent again, `find` looks for
 * what was sent of it, and `update` brings along what was typed since. Where a new record can't be told from an older
 * one, people are led to the `list` to see for themselves.
 */
export type Creation<T> =
  | { form: object; find: () => Observable<{ id?: Id } | undefined>; update: (id: Id) => Observable<T> }
  | { list: string };

export interface RecordSaving {
  /** An action is under way; another one waits for its answer. */
  readonly submitting: Busy;
  /** Sends once. After a failure, of which people have been told, all stays as it was. */
  send<T>(action: () => Observable<T>, done: (answer: T) => unknown, creation?: Creation<T>): Promise<void>;
  /**
   * Sends a whole record without undoing what others changed since it was loaded: it is read again just before.
   * Where they changed the same field, people are asked.
   */
  update<T>(
    form: FormGroup,
    read: () => Observable<FormGroup>,
    write: () => Observable<T>,
    done: (answer: T) => unknown,
  ): Promise<void>;
}

/** What has no single field on the screen. */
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

  const ask = (form: FormGroup, both: string[], goOn: () => unknown) => {
    const text = (key: string) => (key ? (translate.instant(key) as string) : '');
    const fields = both.map((name) => text(nameOf(form.controls[name]) || (lists[name] ?? ''))).filter(Boolean);
    const message = [...new Set(fields), text('내 변경 내용으로 저장하시겠습니까?')].join('\n');
    void alerts.confirm('그동안 다른 사람도 같은 항목을 변경했습니다', () => void goOn(), message, '저장');
  };

  const update = async <T>(
    form: FormGroup,
    read: () => Observable<FormGroup>,
    write: () => Observable<T>,
    done: (answer: T) => unknown,
    isAsked = false,
  ): Promise<void> => {
    const store = async (fresh: FormGroup) => {
      const both = isAsked ? [] : changedByBoth(form, fresh);
      if (both.length) return () => ask(form, both, () => update(form, read, write, done, true));
      takeOver(form, fresh);
      const answer = await firstValueFrom(write());
      return () => done(answer);
    };
    await send(
      () => read().pipe(switchMap(store)),
      (goOn) => goOn(),
    );
  };

  return { submitting, send, update };
}
