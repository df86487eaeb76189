import { Id } from '@/core/records/common';
import { busy } from '@/shared/once/busy';

/**
 * Runs an assignment with the screen covered, one at a time. Resolves to undefined after a failure, which has been
 * shown by then.
 */
export function assigning() {
  const acting = busy({ overlay: true });
  return async <T>(steps: () => Promise<T>): Promise<T | undefined> => {
    try {
      return await acting.run(steps);
    } catch {
      return undefined;
    }
  };
}

export const assigned = (workerId: Id | null | undefined) =>
  workerId ? '담당 기사를 배정 하였습니다' : '담당 기사를 배정을 취소 하였습니다';
