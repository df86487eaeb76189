import { HttpClient } from '@angular/common/http';
import { Injectable, inject } from '@angular/core';
import { Observable, map } from 'rxjs';

import { Params, api } from '@/core/http/api';
import { Paged } from '@/core/records/common';
import { ShopListItem } from '@/core/records/shop-list-item';

@Injectable({ providedIn: 'root' })
export class SearchService {
  private readonly http = inject(HttpClient);

  shops = (params: Params): Observable<{ total: number; shops: ShopListItem[] }> =>
    this.http
      .get<Paged<ShopListItem>>(api`/search/shops`, { params })
      .pipe(map(({ total, data }) => ({ total: total ?? 0, shops: data ?? [] })));
}
