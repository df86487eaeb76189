import { HttpClient } from '@angular/common/http';
import { Injectable, inject } from '@angular/core';

import { Params, api } from '@/core/http/api';
import { Id } from '@/core/records/common';

@Injectable({ providedIn: 'root' })
export class ProductTranslationService {
  private readonly http = inject(HttpClient);

  getAllMass = (params: Params) => this.http.get<unknown>(api`/product-translations-mass`, { params });
  getAll = (params: Params) => this.http.get<unknown>(api`/product-translations`, { params });
  getById = (id: Id) => this.http.get<unknown>(api`/product-translations/${id}`);
  add = (translation: object) => this.http.post<unknown>(api`/product-translations`, translation);
  update = (productId: Id, translation: object) =>
    this.http.put(api`/product-translations/products/${productId}`, translation);
  delete = (productId: Id) => this.http.delete(api`/product-translations/products/${productId}`);
}
