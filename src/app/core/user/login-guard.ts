import { inject } from '@angular/core';
import { CanActivateFn, Router } from '@angular/router';

import { ToastService } from '../feedback/toast-service';
import { UserService } from './user-service';

/** For pages that need a sign-in: leads everybody else there first. */
export const loginGuard: CanActivateFn = async () => {
  const router = inject(Router);
  const toastService = inject(ToastService);
  if ((await inject(UserService).getCurrentUser())?.id) return true;
  void toastService.warningTopToast('로그인이 필요한 서비스입니다');
  return router.parseUrl('/session/login');
};
