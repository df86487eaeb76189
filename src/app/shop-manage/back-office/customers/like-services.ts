import { HttpClient } from '@angular/common/http';
import { Injectable, inject } from '@angular/core';

import { Params, api } from '@/core/http/api';
import { Paged } from '@/core/records/common';

import { Visitor } from './visitor-row';

interface Like extends Visitor {
  /** When they liked it. */
  updated_at?: string;
}

export interface ShopLike extends Like {
  shop_name?: string;
}

export interface ProductLike extends Like {
  product_name?: string;
}

@Injectable({ providedIn: 'root' })
export class ShopLikeService {
  private readonly http = inject(HttpClient);

  getAllMass = (params: Params) => this.http.get<Paged<ShopLike>>(api`/shop-likes-mass`, { params });
}

@Injectable({ providedIn: 'root' })
export class ProductLikeService {
  private readonly http = inject(HttpClient);

  getAllMass = (params: Params) => this.http.get<Paged<ProductLike>>(api`/product-likes-mass`, { params });
}
