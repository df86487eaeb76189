import { EnvironmentInjector, inject, runInInjectionContext } from '@angular/core';

import { Id } from '@/core/records/common';
import { Busy, busy } from '@/shared/once/busy';

/**
 * Runs an assignment with the screen covered. Resolves to undefined after a failure, which has been shown by then. On a
 * bad line the screen is free before the answer comes: people go on with another order, or choose anew for this one, but
 * tapping the same again does nothing.
 */
export function assigning() {
  const injector = inject(EnvironmentInjector);
  const newest = new Map<Id, { choice: string; acting: Busy }>();
  return async <T>(id: Id, chosen: unknown, steps: () => Promise<T>): Promise<T | undefined> => {
    const choice = JSON.stringify(chosen);
    let step = newest.get(id);
    if (step?.choice !== choice) {
      step = { choice, acting: runInInjectionContext(injector, () => busy({ overlay: true })) };
      newest.set(id, step);
    }
    try {
      return await step.acting.run(steps);
    } catch {
      return undefined;
    }
  };
}

export const assigned = (workerId: Id | null | undefined) =>
  workerId ? '담당 기사를 배정 하였습니다' : '담당 기사를 배정을 취소 하였습니다';
