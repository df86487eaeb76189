import { DestroyRef, EnvironmentInjector, Signal, inject, signal } from '@angular/core';
import { Router } from '@angular/router';
import { Observable, lastValueFrom } from 'rxjs';

import { UnsavedWork } from '@/core/device/unsaved-work';
import { Failures } from '@/core/feedback/failures';
import { LoadingService, longestCover } from '@/core/feedback/loading-service';

import { pageOf } from './way-back';

export interface Busy extends Signal<boolean> {
  /**
   * Runs the action unless one is running already: then the promise never settles, and what the caller does next never
   * happens. An error is shown, unless it has been, and rejects the promise; for words of your own, catch it inside the
   * action. The text shows on the overlay.
   */
  run<T>(action: () => Promise<T> | Observable<T>, text?: string): Promise<T>;
  /** Whether people have left the page since the action began: then its answer must open nothing and lead nowhere. */
  isLeft(): boolean;
}

/**
 * One action at a time: a second tap on "order" must not order twice. Call it where a component is built.
 *
 * - `overlay` also covers the screen meanwhile; 'clean' with a bare spinner.
 * - `creates` takes a missing answer for "perhaps done": for all that would be there, or be paid, twice.
 * - `rest` keeps the guard closed for as long as a double tap takes: for what the second would turn back, or do again.
 *
 *   readonly saving = busy({ overlay: true });
 *
 *   save() {
 *     return this.saving.run(() => this.shops.update(this.form.getRawValue()));
 *   }
 *
 *   <button class="button main" [disabled]="saving()" (click)="save()">
 */
export function busy({
  overlay = false,
  creates = false,
  rest = false,
}: { overlay?: boolean | 'clean'; creates?: boolean | (() => boolean); rest?: boolean } = {}): Busy {
  const injector = inject(EnvironmentInjector);
  const app = injector.get(DestroyRef);
  const loading = overlay ? inject(LoadingService) : undefined;
  const running = signal(false);
  const page = () => pageOf(injector.get(Router));
  let begunOn: string | undefined;

  return Object.assign(running.asReadonly(), {
    isLeft: () => begunOn !== undefined && begunOn !== page(),

    async run<T>(action: () => Promise<T> | Observable<T>, text?: string): Promise<T> {
      if (running()) return new Promise(() => {});
      running.set(true);
      begunOn = page();
      const cover = (overlay === 'clean' ? loading?.presentCleanLoading() : loading?.presentLoading(text))?.catch(
        () => undefined,
      );
      let isLate = false;
      const tellLate = () => {
        if (app.destroyed) return;
        isLate = true;
        injector.get(Failures).tellLate();
      };
      // An app update waits until the action has ended.
      const endWork = injector.get(UnsavedWork).hold(() => true);
      const patience = overlay ? setTimeout(tellLate, longestCover) : undefined;
      try {
        const work = action();
        return await (work instanceof Observable ? lastValueFrom(work, { defaultValue: undefined as T }) : work);
      } catch (reason) {
        endWork();
        if (!isLate)
          injector.get(Failures).tell(reason, { creates: typeof creates === 'function' ? creates() : creates });
        throw reason;
      } finally {
        endWork();
        clearTimeout(patience);
        if (rest) setTimeout(() => running.set(false), 350);
        else running.set(false);
        void cover?.then((shown) => shown?.dismiss());
      }
    },
  });
}
