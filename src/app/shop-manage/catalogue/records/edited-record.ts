import { Signal, inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { FormGroup } from '@angular/forms';
import { ActivatedRoute } from '@angular/router';
import { NavController } from '@ionic/angular/nav-controller';
import { Observable, from, tap } from 'rxjs';

import { holdsUnsavedWork } from '@/core/device/unsaved-work';
import { AlertService } from '@/core/feedback/alert-service';
import { SoundService } from '@/core/feedback/sound-service';
import { Auth } from '@/core/user/auth';
import { FormErrorToast } from '@/shared/forms/form-error-toast';
import { changes } from '@/shared/once/merge';
import { LoadedRecord, record } from '@/shared/once/record';
import { leaving, wayBack } from '@/shared/once/way-back';

import { refusedFinder, showMissing } from '../fields/editor-field';
import { Change, RecordSaving, recordSaving } from './record-saving';

export interface EditedRecord<A, R> extends Omit<RecordSaving, 'update'> {
  readonly id: string;
  readonly isNew: boolean;
  readonly isManager: Signal<boolean>;
  /** For `app-list-state`, which stands in the page's place until the record is here. */
  readonly state: LoadedRecord<A>;
  load(): Promise<void>;
  /** Shows the record as another request has answered it. */
  showStored(answer: A): void;
  /** For what the app fills in by itself: it isn't anybody's unsaved work. */
  filled(fields: Partial<R>): void;
  /** Saves the changes, and keeps what others have changed since the record was shown. */
  update<T>(change: Omit<Change<R, T>, 'before' | 'mine'>): Promise<void>;
  /** Asks before what can't be taken back. `button` says what it does where that is itself a "cancel". */
  ask(question: string, act: () => Promise<void>, button?: string): void;
  /** Says what is wrong with a form that can't be sent. */
  accepts(form: FormGroup): boolean;
  /** From a new record to the page of the stored one, which takes its place. */
  goOn(address: string): Promise<void>;
  /** Back to where people came from, or to the list when they began here. */
  leave(): Promise<void>;
}

/**
 * One record of the owners' and the operator's pages: made when the address says "new", otherwise loaded and edited.
 * An answer that comes after people have left the page leads nowhere. `edited` returns what the page holds now: while
 * that differs from what was shown, an app update doesn't reload the page.
 *
 *   readonly page = editedRecord(
 *     (id) => this.requests.edit(id),
 *     (answer: Edit) => this.show(answer),
 *     () => this.form().getRawValue(),
 *     '/shop-manage/…',
 *   );
 */
export function editedRecord<A, R extends object>(
  request: (id: string) => Observable<A>,
  show: (answer: A) => void,
  edited: () => R,
  list = '/ceo-home',
  parameter = 'id',
): EditedRecord<A, R> {
  const alerts = inject(AlertService);
  const navigation = inject(NavController);
  const sounds = inject(SoundService);
  const formErrors = inject(FormErrorToast);
  const isLeft = leaving();
  const id = inject(ActivatedRoute).snapshot.paramMap.get(parameter) ?? '';
  const isNew = id === 'new';
  let shown: R | undefined;
  const take = (answer: A) => {
    show(answer);
    // A copy, as lists inside a record are edited in place.
    shown = structuredClone(edited());
  };
  const state = record(() => request(id).pipe(tap(take)));
  const saving = recordSaving();
  const showRefused = refusedFinder();
  let isMade = false;
  holdsUnsavedWork(() => !!shown && changes(shown, edited()).length > 0);

  const send: RecordSaving['send'] = async (action, done, creation) => {
    // The page of a new record can still be tapped while it leaves.
    if (isMade) return;
    const finish = (answer: Parameters<typeof done>[0]) => {
      isMade = isNew;
      return done(answer);
    };
    await saving.send(action, finish, creation);
  };

  return {
    ...saving,
    id,
    isNew,
    isManager: toSignal(from(inject(Auth).isManager()), { initialValue: false }),
    state,
    load: () => state.restart(),
    showStored: (answer) => {
      state.set(answer);
      take(answer);
    },
    filled: (fields) => (shown &&= { ...shown, ...fields }),
    send,
    update: (change) => saving.update({ before: shown!, mine: edited(), ...change }),
    ask: (question, act, button) => void alerts.confirm(question, () => void act(), '', button, button && '닫기'),
    accepts: (form) => {
      showMissing(form);
      if (form.valid) return true;
      void sounds.playError();
      formErrors.toastFirstError(form);
      showRefused();
      return false;
    },
    goOn: async (address) => {
      if (!isLeft()) await navigation.navigateForward(address, { replaceUrl: true, animated: false });
    },
    leave: wayBack(list),
  };
}
