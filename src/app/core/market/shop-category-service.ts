import { HttpClient } from '@angular/common/http';
import { Injectable, inject, signal } from '@angular/core';

import { api } from '../http/api';
import { ShopCategory } from '../records/home';

import { ShopCategoryStorage } from './shop-category-storage';

/** The categories in which customers find shops. */
@Injectable({ providedIn: 'root' })
export class ShopCategoryService {
  private readonly http = inject(HttpClient);
  private readonly shopCategoryStorage = inject(ShopCategoryStorage);

  readonly shopCategories = signal<ShopCategory[]>([]);
  readonly categoryLoading = signal(false);

  constructor() {
    void this.shopCategoryStorage
      .getShopCategories()
      .then((stored) => stored && !this.shopCategories().length && this.shopCategories.set(stored));
  }

  initDisplayShopCategories(): void {
    this.categoryLoading.set(true);
    this.getDisplayShopCategories().subscribe({
      next: (categories) => {
        this.categoryLoading.set(false);
        this.shopCategories.set(categories);
        void this.shopCategoryStorage.setShopCategories(categories);
      },
      error: () => this.categoryLoading.set(false),
    });
  }

  getDisplayShopCategories = (params: Record<string, string> = {}) =>
    this.http.get<ShopCategory[]>(api`/display-shop-categories`, { params });
}
