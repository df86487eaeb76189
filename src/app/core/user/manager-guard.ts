import { inject } from '@angular/core';
import { CanActivateFn, Router } from '@angular/router';

import { ToastService } from '../feedback/toast-service';
import { Auth } from './auth';
import { UserService } from './user-service';

/** Used with `loginGuard`, which runs at the same time and deals with signed-out people. */
export const managerGuard: CanActivateFn = async () => {
  const auth = inject(Auth);
  const router = inject(Router);
  const toastService = inject(ToastService);
  if (!(await inject(UserService).getCurrentUser())?.id) return router.parseUrl('/session/login');
  if (await auth.isManager()) return true;
  void toastService.dangerTopToast('권한이 없습니다');
  return router.parseUrl('/myinfo');
};
