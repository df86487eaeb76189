import { inject } from '@angular/core';
import { CanActivateFn, RedirectCommand, Router } from '@angular/router';

import { ToastService } from '../feedback/toast-service';
import { UserService } from './user-service';

/** For pages that need a sign-in: leads everybody else there first, and tells which page was `wanted`. */
export const loginGuard: CanActivateFn = async (_page, { url }) => {
  const router = inject(Router);
  const toastService = inject(ToastService);
  if ((await inject(UserService).getCurrentUser())?.id) return true;
  void toastService.warningTopToast('로그인이 필요한 서비스입니다');
  return new RedirectCommand(router.parseUrl('/session/login'), { state: { wanted: url } });
};
