import { Router } from '@angular/router';

import { environment } from '@/core/environment';

/** Links in texts of others open beside the app, except for those that lead into it. */
export function followOwnLinks(router: Router): void {
  const origins = [new URL(environment.appUrl).origin, location.origin];
  document.addEventListener('click', (event) => {
    const link = event.target instanceof Element && event.target.closest<HTMLAnchorElement>('a[target="_blank"]');
    if (!link || !origins.includes(link.origin)) return;
    event.preventDefault();
    void router.navigateByUrl(link.pathname + link.search + link.hash);
  });
}
