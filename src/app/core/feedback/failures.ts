import { Injectable, inject } from '@angular/core';

import { MissingCode } from '../device/missing-code';
import { ApiError, noAnswer } from '../records/common';
import { ToastService } from './toast-service';

const perhapsDone = '응답이 없습니다. 이미 처리되었을 수 있으니 먼저 확인해 주세요';
export const notDone = '처리하지 못했습니다. 다시 시도해 주세요';

const isObject = (reason: unknown): reason is { name?: string; cause?: unknown } =>
  typeof reason === 'object' && !!reason;

/** A failed request reaches its caller as a bare text. Here stands whether people know of it. */
@Injectable({ providedIn: 'root' })
export class Failures {
  private readonly missingCode = inject(MissingCode);
  private readonly toasts = inject(ToastService);
  /** What is still to be said of each; empty once people know. */
  private readonly untold = new Map<ApiError, string>();
  private readonly told = new WeakSet<object>();

  /** Notes a failed request that nobody has told of, with what to say; or without, that somebody has. */
  note(reason: ApiError, text = ''): void {
    this.untold.set(reason, text);
  }

  /** Whether people know of it already: then a screen keeps its own words for it to itself. */
  isTold(reason: unknown): boolean {
    if (!isObject(reason)) return this.untold.get(reason as ApiError) === '';
    return this.told.has(reason) || this.isTold(reason.cause);
  }

  /**
   * Says what went wrong, in the caller's own words if it has any, unless it has been said. What creates or costs
   * something may have been done although no answer came: then nobody is asked to try again.
   */
  tell(reason: unknown, { creates = false, words = '' } = {}): void {
    if (this.missingCode.handles(reason)) return;
    const text = this.textOf(reason);
    if (text) void this.toasts.dangerTopToast(words || (creates && text === noAnswer ? perhapsDone : text));
  }

  /** The screen is free again, and nobody knows yet what became of the action. */
  tellLate(): void {
    void this.toasts.dangerTopToast(perhapsDone);
  }

  private textOf(reason: unknown): string | undefined {
    if (typeof reason === 'string') {
      const text = this.untold.get(reason);
      if (text) this.untold.set(reason, '');
      return text;
    }
    // Somebody closed a sheet of the device, or heard of it already.
    if (!isObject(reason) || reason.name === 'AbortError' || this.told.has(reason)) return undefined;
    this.told.add(reason);
    console.warn('an action', reason);
    return notDone;
  }
}
