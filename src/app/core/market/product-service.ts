import { HttpClient } from '@angular/common/http';
import { Injectable, inject } from '@angular/core';

import { answered, api } from '@/core/http/api';
import { Id, Paged } from '@/core/records/common';
import { Product } from '@/core/records/product';

type Params = Record<string, string | number | boolean>;

@Injectable({ providedIn: 'root' })
export class ProductService {
  private readonly http = inject(HttpClient);

  getAll = (params: Params) => this.http.get<Paged<Product>>(api`/products`, { params });
  getShopProducts = (shopId: Id) => this.http.get<Product[]>(api`/shops/${shopId}/products`);
  getProductSearchInShop = (shopId: Id, params: Params) =>
    this.http.get<unknown>(api`/products/search/shops/${shopId}`, { params });
  getProductsImages = <Group>(params: Params) => this.http.get<Paged<Group>>(api`/products-images`, { params });
  getProductShopComments = <Comment>(id: Id, params: Params) =>
    this.http.get<Paged<Comment>>(api`/products/${id}/shop-comments`, { params });
  getVideoWithImageGroups = (params: Params) =>
    this.http.get<unknown>(api`/products-video-with-image-groups`, { params });
  getShopSimpleProductPage = (shopId: Id, params: Params) =>
    this.http.get<Paged<Product>>(api`/shops/${shopId}/simple-product-page`, { params });
  getById = (id: Id) => this.http.get<Product>(api`/products/${id}`);
  getProductsByParams = (params: Params) =>
    this.http.get<{ row_count: number; products: Product[] }>(api`/products/all/params`, { params });
  getByIdDisplay = (id: Id) => this.http.get<Product>(api`/product-display/${id}`);
  /** With its pictures, videos and option sets. */
  getByIdDisplayV2 = (id: Id) => this.http.get<Product>(api`/product-display-v2/${id}`);
  getByIdDetail = (id: Id) => this.http.get<Product>(api`/products/${id}/detail`);

  addLike = (id: Id, userId?: Id) => this.http.post(api`/products/${id}/likes`, { user_id: userId ?? '' });
  addShopProductLike = (shopId: Id, productId: Id, userId?: Id) =>
    this.http.post(api`/shops/${shopId}/products/${productId}/likes`, { user_id: userId ?? '' });

  add = (product: object) => this.http.post<{ product: Product }>(api`/products`, product, answered());
  isDisplay = (product: Product) => this.http.put(api`/products/${product.id!}/is-display`, product);
  update = (id: Id, product: object) => this.http.put<{ product: Product }>(api`/products/${id}`, product, answered());
  delete = (id: Id) => this.http.delete(api`/products/${id}`);
  makeThumb = (id: Id) => this.http.put(api`/products/${id}/make-thumb`, {});
}
