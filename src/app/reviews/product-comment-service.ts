import { HttpClient } from '@angular/common/http';
import { Injectable, inject } from '@angular/core';

import { api } from '@/core/http/api';
import { Id, Paged } from '@/core/records/common';

import { ProductComment } from './records';

@Injectable({ providedIn: 'root' })
export class ProductCommentService {
  private readonly http = inject(HttpClient);

  /** `rating` is "5" for thumbs up, "1" for thumbs down, "0" for both. */
  getProductComments = (productId: Id, params: { page: number; rating: string }) =>
    this.http.get<Paged<ProductComment>>(api`/products/${productId}/comments`, { params });
}
