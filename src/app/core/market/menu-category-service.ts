import { HttpClient } from '@angular/common/http';
import { Injectable, inject } from '@angular/core';

import { api } from '@/core/http/api';
import { Id, Paged } from '@/core/records/common';
import { Product } from '@/core/records/product';

type Params = Record<string, string | number | boolean>;

/** Kinds of dishes, across shops. */
export interface MenuCategory {
  id: Id;
  name: string;
}

@Injectable({ providedIn: 'root' })
export class MenuCategoryService {
  private readonly http = inject(HttpClient);

  getAllMass = (params: Params) => this.http.get<Paged<MenuCategory>>(api`/menu-categories-mass`, { params });
  getMenuCategoryProducts = (id: Id, params: Params) =>
    this.http.get<Paged<Product>>(api`/menu-categories/${id}/products`, { params });
  getMenuCategoryRadiusProducts = (id: Id, lat: number, lng: number, params: Params) =>
    this.http.get<Paged<Product>>(api`/menu-categories/${id}/products/radius/${lat}/${lng}`, { params });
  getMenuCategoryRadiusProductsV2 = (id: Id, lat: number, lng: number, params: Params) =>
    this.http.get<Paged<Product>>(api`/menu-categories-v2/${id}/products/radius/${lat}/${lng}`, { params });
  getRadiusHomeMenuCategories = (lat: number, lng: number) =>
    this.http.get<MenuCategory[]>(api`/radius-home-menu-categories/${lat}/${lng}`);
  getRadiusMenuCategories = (lat: number, lng: number) =>
    this.http.get<MenuCategory[]>(api`/radius-menu-categories/${lat}/${lng}`);
  getRadiusOnlyMenuCategories = (lat: number, lng: number) =>
    this.http.get<MenuCategory[]>(api`/radius-only-menu-categories/${lat}/${lng}`);
  getAll = () => this.http.get<MenuCategory[]>(api`/menu-categories`);
  getById = (id: Id) => this.http.get<MenuCategory>(api`/menu-categories/${id}`);
  add = (category: object) => this.http.post<MenuCategory>(api`/menu-categories`, category);
  update = (category: { id: Id }) => this.http.put<MenuCategory>(api`/menu-categories/${category.id}`, category);
  delete = (id: Id) => this.http.delete(api`/menu-categories/${id}`);
}
