import { Injectable, inject } from '@angular/core';
import { Route, Router } from '@angular/router';

const segments = (path: string) => path.split(/[?#]/)[0].split('/').filter(Boolean);

/**
 * Which of the app's pages are there. An entry that leads to a page shows only when the page does:
 *
 *   @if (pages.has('/notices')) { <a routerLink="/notices"> … }
 */
@Injectable({ providedIn: 'root' })
export class Pages {
  private readonly router = inject(Router);

  has(path: string): boolean {
    const asked = segments(path);
    return !asked.length || this.router.config.some((route) => matches(route, asked));
  }
}

function matches({ path, pathMatch, redirectTo, children }: Route, asked: string[]): boolean {
  const known = segments(path ?? '');
  if (redirectTo !== undefined || known.length > asked.length) return false;
  // The tabs lie under the root, without a name of their own.
  if (!known.length) return !!children?.some((child) => matches(child, asked));
  // A room has pages below its name; a record's page and a list that stands alone have none.
  const isAlone = pathMatch === 'full' || known.at(-1)!.startsWith(':');
  if (known.length < asked.length && isAlone) return false;
  return known.every((part, i) => part.startsWith(':') || part === asked[i]);
}
