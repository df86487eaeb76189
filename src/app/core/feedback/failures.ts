import { Injectable, inject } from '@angular/core';

import { MissingCode } from '../device/missing-code';
import { ApiError, noAnswer } from '../records/common';
import { ToastService } from './toast-service';

const perhapsDone = '응답이 없습니다. 이미 처리되었을 수 있으니 먼저 확인해 주세요';
export const notDone = '처리하지 못했습니다. 다시 시도해 주세요';

const isObject = (reason: unknown): reason is { name?: string; cause?: unknown } =>
  typeof reason === 'object' && !!reason;

/** Remembers which errors the user has seen, since callers get only their text. */
@Injectable({ providedIn: 'root' })
export class Failures {
  private readonly missingCode = inject(MissingCode);
  private readonly toasts = inject(ToastService);
  /** The message to show for each error; empty once it has been shown. */
  private readonly untold = new Map<ApiError, string>();
  private readonly told = new WeakSet<object>();

  /** Notes an error with the message that is still to show; without one, that it has been shown. */
  note(reason: ApiError, text = ''): void {
    this.untold.set(reason, text);
  }

  /** Whether the user has seen this error: then a screen shows no message of its own. */
  isTold(reason: unknown): boolean {
    if (!isObject(reason)) return this.untold.get(reason as ApiError) === '';
    return this.told.has(reason) || this.isTold(reason.cause);
  }

  /**
   * Shows what went wrong, in the caller's `words` if given, unless it has been shown. With `creates` a missing answer
   * may mean success: the user is asked to check instead of trying again.
   */
  tell(reason: unknown, { creates = false, words = '' } = {}): void {
    if (this.missingCode.handles(reason)) return;
    const text = this.textOf(reason);
    if (text) void this.toasts.dangerTopToast(words || (creates && text === noAnswer ? perhapsDone : text));
  }

  /** The screen is free again although the action hasn't answered: says that it may have worked. */
  tellLate(): void {
    void this.toasts.dangerTopToast(perhapsDone);
  }

  private textOf(reason: unknown): string | undefined {
    if (typeof reason === 'string') {
      const text = this.untold.get(reason);
      if (text) this.untold.set(reason, '');
      return text;
    }
    // The person has cancelled a sheet of the device, or has seen this error.
    if (!isObject(reason) || reason.name === 'AbortError' || this.told.has(reason)) return undefined;
    this.told.add(reason);
    console.warn('an action', reason);
    return notDone;
  }
}
