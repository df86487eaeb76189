import { DestroyRef, Signal, computed, inject, signal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { FormGroup } from '@angular/forms';
import { ActivatedRoute } from '@angular/router';
import { NavController } from '@ionic/angular/nav-controller';
import { Observable, firstValueFrom, from } from 'rxjs';

import { AlertService } from '@/core/feedback/alert-service';
import { SoundService } from '@/core/feedback/sound-service';
import { Auth } from '@/core/user/auth';
import { FormErrorToast } from '@/shared/forms/form-error-toast';
import { Busy, busy } from '@/shared/once/busy';
import { showMissing } from '@/shop-manage/catalogue/fields/editor-field';

export interface OfficeRecord {
  readonly id: string;
  readonly isNew: boolean;
  readonly isManager: Signal<boolean>;
  /** An action is under way; another one waits for its answer. */
  readonly submitting: Busy;
  /** For `app-list-state`, which stands in the page's place until the record is here. */
  readonly state: {
    waiting: Signal<boolean>;
    empty: Signal<boolean>;
    failed: Signal<boolean>;
    error: Signal<string>;
    rows: Signal<unknown[]>;
    restart(): Promise<void>;
  };
  load(): Promise<void>;
  /** Asks first, then sends once; after a failure, of which people have been told, all stays as it was. */
  ask<T>(question: string, send: () => Observable<T>, done: (answer: T) => unknown): void;
  send<T>(send: () => Observable<T>, done: (answer: T) => unknown): Promise<void>;
  /** Says what is wrong with a form that can't be sent. */
  accepts(form: FormGroup): boolean;
  /** Somebody went back before the answer came; wherever they are now, they stay. */
  isLeft(): boolean;
  /** Back to where people came from, or to this list when they began here. */
  leave(list: string): Promise<void>;
}

/**
 * One record of the back office: made when the address says "new", otherwise loaded and acted upon.
 *
 *   readonly page = officeRecord((id) => this.requests.edit(id), (answer: Edit) => this.show(answer));
 */
export function officeRecord<A>(request: (id: string) => Observable<A>, show: (answer: A) => void): OfficeRecord {
  const alerts = inject(AlertService);
  const navigation = inject(NavController);
  const sounds = inject(SoundService);
  const formErrors = inject(FormErrorToast);
  const view = inject(DestroyRef);
  const id = inject(ActivatedRoute).snapshot.paramMap.get('id') ?? '';
  const submitting = busy({ overlay: true, creates: id === 'new' });
  const status = signal<'waiting' | 'here' | 'failed'>('waiting');
  const error = signal('');
  let isMade = false;

  const load = async () => {
    status.set('waiting');
    try {
      show(await firstValueFrom(request(id)));
      status.set('here');
    } catch (reason) {
      error.set(String(reason));
      status.set('failed');
    }
  };

  const send = async <T>(action: () => Observable<T>, done: (answer: T) => unknown) => {
    // The page of a new record can still be tapped while it leaves.
    if (isMade) return;
    let answer: T;
    try {
      answer = await submitting.run(action);
    } catch {
      return;
    }
    isMade = id === 'new';
    await done(answer);
  };

  return {
    id,
    isNew: id === 'new',
    isManager: toSignal(from(inject(Auth).isManager()), { initialValue: false }),
    submitting,
    state: {
      waiting: computed(() => status() === 'waiting'),
      empty: signal(false),
      failed: computed(() => status() === 'failed'),
      error,
      rows: signal([]),
      restart: load,
    },
    load,
    send,
    ask: (question, action, done) => void alerts.confirm(question, () => void send(action, done)),
    accepts: (form) => {
      showMissing(form);
      if (form.valid) return true;
      void sounds.playError();
      formErrors.toastFirstError(form);
      return false;
    },
    isLeft: () => view.destroyed,
    leave: async (list) => {
      if (!view.destroyed && !(await navigation.pop())) await navigation.navigateBack(list);
    },
  };
}
