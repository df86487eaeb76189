import { HttpClient } from '@angular/common/http';
import { Injectable, inject } from '@angular/core';
import { Observable, map } from 'rxjs';

import { Params, api } from '@/core/http/api';
import { Paged } from '@/core/records/common';
import { Shop } from '@/core/records/shop';

@Injectable({ providedIn: 'root' })
export class SearchService {
  private readonly http = inject(HttpClient);

  shops = (params: Params): Observable<{ total: number; shops: Shop[] }> =>
    this.http
      .get<Paged<Shop>>(api`/search/shops`, { params })
      .pipe(map(({ total, data }) => ({ total: total ?? 0, shops: data ?? [] })));
}
