import { inject } from '@angular/core';
import { ActivatedRoute, NavigationBehaviorOptions, Router } from '@angular/router';

import { isWritten } from '@/shared/once/is-written';
import { Searched } from '@/shared/page/office-header';

/** What the page's address says was searched for. */
export const searchedBefore = (): string => inject(ActivatedRoute).snapshot.queryParamMap.get('searchText') ?? '';

/**
 * The search of a list whose page keeps it in its address:
 *
 *   readonly list = officeList(…, { searchText: searchedBefore() });
 *   readonly search = searchByAddress('/shop-manage/user-coupons', this.list);
 *
 *   <ion-header appOffice="바우처발송관리" [search]="search" />
 */
export function searchByAddress(page: string, list: Searched, behavior: NavigationBehaviorOptions = {}): Searched {
  const router = inject(Router);
  return {
    searchText: list.searchText,
    async search(event) {
      if (!isWritten(event)) return;
      (event.target as HTMLElement).blur();
      await router.navigate([page], { queryParams: { searchText: list.searchText() }, ...behavior });
      list.search(event);
    },
  };
}
