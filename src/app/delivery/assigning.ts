import { Id } from '@/core/records/common';
import { busy } from '@/shared/once/busy';

/**
 * The steps of an assignment, one at a time and with the screen covered. Comes to nothing when one of them fails,
 * which the person has been told by then.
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
