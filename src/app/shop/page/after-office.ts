import { inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { NavigationEnd, Router } from '@angular/router';

import { leaving } from '@/shared/once/way-back';

/**
 * Whoever comes back to a page from where shops are kept may have changed what it shows: then it is read again.
 * Call it where the page is built.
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
