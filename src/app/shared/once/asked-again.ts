import { inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { ActivatedRoute, Navigation, ParamMap, Router } from '@angular/router';
import { distinctUntilChanged, filter, skip } from 'rxjs';

const isSame = (a: ParamMap, b: ParamMap) => [...a.keys, ...b.keys].every((name) => a.get(name) === b.get(name));
const pageOf = (way: Navigation | null) => String(way?.finalUrl).split('?')[0];

/**
 * Runs `take` when a link, a notification or "back" changes the query of a page that is open already: Ionic builds no
 * other one for it. What the page itself writes into its address, with `replaceUrl`, doesn't count. Call it where the
 * page is built.
 *
 *   askedAgain((query) => this.show(query.get('tag') ?? ''));
 */
export function askedAgain(take: (query: ParamMap) => void): void {
  const router = inject(Router);
  const isOwn = () => {
    const way = router.currentNavigation()!;
    const isReplacing = way.trigger === 'imperative' && !!way.extras.replaceUrl;
    return isReplacing && pageOf(way) === pageOf(way.previousNavigation);
  };
  inject(ActivatedRoute)
    .queryParamMap.pipe(
      distinctUntilChanged(isSame),
      skip(1),
      filter(() => !isOwn()),
      takeUntilDestroyed(),
    )
    .subscribe(take);
}
