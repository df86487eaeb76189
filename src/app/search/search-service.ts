import { HttpClient } from '@angular/common/http';
import { Injectable, inject } from '@angular/core';
import { Observable, map } from 'rxjs';

import { Params, api } from '@/core/http/api';
import { Paged } from '@/core/records/common';
import { Shop } from '@/core/records/shop';
import { ShopListItem } from '@/core/records/shop-list-item';
import { User } from '@/core/records/user';

@Injectable({ providedIn: 'root' })
export class SearchService {
  private readonly http = inject(HttpClient);

  shops = (params: Params): Observable<{ total: number; shops: ShopListItem[] }> =>
    this.http
      .get<Paged<ShopListItem>>(api`/search/shops`, { params })
      .pipe(map(({ total, data }) => ({ total: total ?? 0, shops: data ?? [] })));

  /** Nothing when nobody has this address. */
  userByEmail = (email: string) => this.http.get<Partial<User> | null>(api`/search/user-email/${email}`);
  searchTextShops = (params: Params) => this.http.get<Partial<Shop>[] | null>(api`/search-text/shops`, { params });
}
