import { inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { NavigationEnd, Router } from '@angular/router';

import { leaving } from '@/shared/once/way-back';

/**
 * Runs `read` when somebody returns from the back office, where they may have changed the shop. Call it where the page
 * is built.
 */
export function afterOffice(read: () => void): void {
  const isLeft = leaving();
  let isOld = false;
  inject(Router)
    .events.pipe(takeUntilDestroyed())
    .subscribe((event) => {
      if (!(event instanceof NavigationEnd)) return;
      isOld ||= event.urlAfterRedirects.startsWith('/shop-manage/');
      if (!isOld || isLeft()) return;
      isOld = false;
      read();
    });
}
