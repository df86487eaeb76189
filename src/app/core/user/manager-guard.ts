import { inject } from '@angular/core';
import { CanActivateFn, Router } from '@angular/router';

import { ToastService } from '../feedback/toast-service';
import { Auth } from './auth';

/** Stands behind the login guard, so it is asked about signed-in people alone. */
export const managerGuard: CanActivateFn = async () => {
  const router = inject(Router);
  const toastService = inject(ToastService);
  if (await inject(Auth).isManager()) return true;
  void toastService.dangerTopToast('권한이 없습니다');
  return router.parseUrl('/myinfo');
};
