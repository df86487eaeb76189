import { HttpClient } from '@angular/common/http';
import { Injectable, inject } from '@angular/core';

import { Params, api } from '@/core/http/api';
import { ShopCategory } from '@/core/records/home';

import { Choice } from './choice-list';
import { FilterChip } from './shop-filter-etc-modal';

export interface CategoryShopsIndex {
  shop_categories?: ShopCategory[];
  sort_column_options?: Choice[];
  shop_filter_delivery_price_options?: Choice[];
  shop_filter_rate_options?: Choice[];
  shop_filter_limit_price_options?: Choice[];
  shop_filter_etc_options?: FilterChip[];
}

@Injectable({ providedIn: 'root' })
export class CategoryShopsService {
  private readonly http = inject(HttpClient);

  getIndex = (params: Params = {}) => this.http.get<CategoryShopsIndex>(api`/category-shops/index`, { params });
}
