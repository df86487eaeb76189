import { inject } from '@angular/core';

import { ToastService } from '@/core/feedback/toast-service';
import { Id } from '@/core/records/common';
import { busy } from '@/shared/once/busy';

/**
 * The steps of an assignment, one at a time and with the screen covered. Comes to nothing when one of them fails,
 * which the person has been told by then: a refused request tells it by itself.
 */
export function assigning() {
  const acting = busy({ overlay: true });
  const toasts = inject(ToastService);
  return async <T>(steps: () => Promise<T>): Promise<T | undefined> => {
    try {
      return await acting.run(steps);
    } catch (error) {
      console.warn('an assignment', error);
      if (typeof error !== 'string') void toasts.networkToast();
      return undefined;
    }
  };
}

export const assigned = (workerId: Id | null | undefined) =>
  workerId ? '담당 기사를 배정 하였습니다' : '담당 기사를 배정을 취소 하였습니다';
