import { inject } from '@angular/core';
import { Router } from '@angular/router';

import { ToastService } from '../feedback/toast-service';
import { UserService } from './user-service';

/**
 * For personal pages that anybody may open: visitors are led to the sign-in, and from there back to the page.
 *
 *   private readonly isSignedIn = signInFirst();
 *   async ngOnInit() { if (await this.isSignedIn()) void this.list.refresh(); }
 */
export function signInFirst(): () => Promise<boolean> {
  const router = inject(Router);
  const toastService = inject(ToastService);
  const userService = inject(UserService);
  return async () => {
    if ((await userService.getCurrentUser())?.id) return true;
    void toastService.warningTopToast('로그인이 필요한 서비스입니다');
    // "Back" would only lead here again.
    await router.navigateByUrl('/session/login', { replaceUrl: true });
    return false;
  };
}
