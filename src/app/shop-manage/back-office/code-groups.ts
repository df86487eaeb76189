import { Signal, inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { EMPTY, catchError } from 'rxjs';

import { CodeGroupService } from '@/core/market/code-group-service';
import { CodeGroupOption } from '@/core/records/code-group';

export type CodeGroups = Partial<Record<string, CodeGroupOption[]>>;

/** Option lists by their ids. Until they are here, and without them, labels show the bare values. */
export function codeGroups(ids: string[]): Signal<CodeGroups> {
  const answer = ids.length ? inject(CodeGroupService).getCodeGroupsByIdMulti(ids) : EMPTY;
  return toSignal(answer.pipe(catchError(() => EMPTY)), { initialValue: {} });
}

/** A single one of them. */
export function codeGroup(id: string): Signal<CodeGroupOption[]> {
  const answer = inject(CodeGroupService).getCodeGroupsById(id);
  return toSignal(answer.pipe(catchError(() => EMPTY)), { initialValue: [] });
}
