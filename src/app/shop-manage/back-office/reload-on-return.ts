import { inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { NavigationEnd, Router } from '@angular/router';

/**
 * Loads a list anew when somebody comes back to it and another page has set `init` on the records' service, since
 * it changed one. Call it where the list's page is built:
 *
 *   reloadOnReturn(this.appOrderService, '/shop-manage/app-orders', () => this.list.restart());
 */
export function reloadOnReturn(service: { init?: boolean }, address: string, reload: () => unknown): void {
  service.init = false;
  inject(Router)
    .events.pipe(takeUntilDestroyed())
    .subscribe((event) => {
      if (!service.init || !(event instanceof NavigationEnd) || !event.urlAfterRedirects.includes(address)) return;
      service.init = false;
      void reload();
    });
}
