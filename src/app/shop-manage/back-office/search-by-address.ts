import { inject } from '@angular/core';
import { ActivatedRoute, NavigationBehaviorOptions, Router } from '@angular/router';

import { askedAgain } from '@/shared/once/asked-again';
import { isWritten } from '@/shared/once/is-written';
import { Searched } from '@/shared/page/office-header';

import { OfficeList } from './office-list';

/** What the page's address says was searched for. */
export const searchedBefore = (): string => inject(ActivatedRoute).snapshot.queryParamMap.get('searchText') ?? '';

/**
 * The search of a list whose page keeps it in its address. "Back" leads to the search before, unless each search
 * replaces the last one there.
 *
 *   readonly list = officeList(…, { searchText: searchedBefore() });
 *   readonly search = searchByAddress('/shop-manage/user-coupons', this.list);
 *
 *   <ion-header appOffice="바우처발송관리" [search]="search" />
 */
export function searchByAddress(
  page: string,
  { find, searchText }: Pick<OfficeList<never>, 'find' | 'searchText'>,
  behavior: NavigationBehaviorOptions = {},
): Searched {
  const router = inject(Router);
  let searched = searchText();
  askedAgain((query) => {
    const text = query.get('searchText') ?? '';
    // What was typed here is searched for below, also when the address has it already.
    if (text === searched) return;
    searched = text;
    find(text);
  });
  return {
    searchText,
    async search(event) {
      if (!isWritten(event)) return;
      (event.target as HTMLElement).blur();
      searched = searchText();
      await router.navigate([page], { queryParams: { searchText: searched }, ...behavior });
      find(searched);
    },
  };
}
