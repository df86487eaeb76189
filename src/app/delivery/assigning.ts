import { EnvironmentInjector, inject, runInInjectionContext } from '@angular/core';

import { Id } from '@/core/records/common';
import { Busy, busy } from '@/shared/once/busy';

/**
 * Runs an assignment with the screen covered. Resolves to undefined after a failure, which has been shown by then. On a
 * bad line the screen is free before the answer comes: people go on with another order, or choose anew for this one, but
 * tapping the same again waits for the same answer.
 */
export function assigning() {
  const injector = inject(EnvironmentInjector);
  const newest = new Map<Id, { choice: string; acting: Busy; answer: Promise<unknown> }>();
  return <T>(id: Id, chosen: unknown, steps: () => Promise<T>): Promise<T | undefined> => {
    const choice = JSON.stringify(chosen);
    let step = newest.get(id);
    if (step?.choice !== choice || !step.acting()) {
      const acting = runInInjectionContext(injector, () => busy({ overlay: true }));
      step = { choice, acting, answer: acting.run(steps).catch(() => undefined) };
      newest.set(id, step);
    }
    return step.answer as Promise<T | undefined>;
  };
}

export const assigned = (workerId: Id | null | undefined) =>
  workerId ? '담당 기사를 배정 하였습니다' : '담당 기사를 배정을 취소 하였습니다';
