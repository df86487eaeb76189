import { HttpClient } from '@angular/common/http';
import { Injectable, inject } from '@angular/core';

import { Params, api } from '@/core/http/api';
import { Id, Paged } from '@/core/records/common';
import { Product } from '@/core/records/product';
import { Shop } from '@/core/records/shop';
import type { Choice } from '@/home/lists/choice-list';
import type { FilterChip } from '@/home/lists/shop-filter-etc-modal';

import type { PickGridConfig } from './pick-rows';

/** A film of a dish, or of a shop alone. */
export interface PickVideo {
  id: Id;
  shop_id: Id;
  product_id?: Id | null;
  product?: Product | null;
  shop?: Shop | null;
  hls_thumb_url: string;
  poster_thumb_url: string;
}

type Part<T> = Paged<T> & { has_next_page: boolean };

export interface PickFeedPage {
  config?: PickGridConfig | null;
  product_row_page_size: number;
  product_page_data: Part<Product>;
  video_page_data?: Partial<Omit<Part<PickVideo>, 'total'>> | null;
}

export interface PickPageOptions {
  sort_column_options?: Choice[];
  product_filter_delivery_price_options?: Choice[];
  product_filter_limit_price_options?: Choice[];
  product_filter_rate_options?: Choice[];
  product_filter_etc_options?: FilterChip[];
}

@Injectable({ providedIn: 'root' })
export class PickPageService {
  private readonly http = inject(HttpClient);

  getOptions = (params: Params) => this.http.get<PickPageOptions>(api`/pick-page-options`, { params });
  getIndex = (params: Params) => this.http.get<PickFeedPage>(api`/pick-page`, { params });
}
