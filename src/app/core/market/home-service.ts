import { HttpClient } from '@angular/common/http';
import { Injectable, inject, signal } from '@angular/core';

import { Params, api } from '../http/api';
import { Id, Paged } from '../records/common';
import { HomeIndex, HomeShopsProducts } from '../records/home';
import { Product } from '../records/product';
import { ServiceAreaGroup } from '../records/service-area';
import { Shop } from '../records/shop';

/** The lists of the home tab and of the pages behind it, and where the service is at work. */
@Injectable({ providedIn: 'root' })
export class HomeService {
  private readonly http = inject(HttpClient);

  readonly serviceAreas = signal<ServiceAreaGroup[]>([]);

  /** Once per run of the app; a failed load may be tried again. */
  initServiceArea(): void {
    if (this.serviceAreas().length) return;
    this.http.get<ServiceAreaGroup[]>(api`/service-areas-public`).subscribe({
      next: (areas) => this.serviceAreas.set(areas),
      error: () => {},
    });
  }

  checkServiceArea = (lat: number, lng: number) =>
    this.http.get<{ service_able: boolean }>(api`/check-service-area/${lat}/${lng}`);

  homeIndex = () => this.http.get<HomeIndex>(api`/home-index`);
  getHomeShopsProductsV2 = () => this.http.get<HomeShopsProducts>(api`/home-shops-products-v2`);
  getTagWords = () => this.http.get<string[]>(api`/tag-words`);
  tagShops = (params: Params) => this.http.get<Paged<Shop>>(api`/tag-shops`, { params });
  promotionShops = (params: Params) => this.http.get<Paged<Shop>>(api`/promotion-shops`, { params });
  radiusIsOrderShops = (lat: number, lng: number, params: Params) =>
    this.http.get<Paged<Shop>>(api`/radius-is-order-shops/${lat}/${lng}`, { params });
  typeShops = (type: string, params: Params) => this.http.get<Paged<Shop>>(api`/type-shops/${type}`, { params });
  radiusMenuRankV2 = (lat: number, lng: number, params: Params) =>
    this.http.get<Paged<Product>>(api`/radius-menu-rank-v2/${lat}/${lng}`, { params });
  getMenuProducts = (menuId: Id, params: Params) =>
    this.http.get<Paged<Product>>(api`/menus/${menuId}/products`, { params });

  getHomeBanners = () => this.http.get<unknown>(api`/home-banners`);
  getLastNoticesPromotions = () => this.http.get<unknown>(api`/last-notices-promotions`);
  radiusPromotionShops = (lat: number, lng: number) =>
    this.http.get<unknown>(api`/radius-promotion-shops/${lat}/${lng}`);
  getCheapProducts = () => this.http.get<unknown>(api`/cheap-products`);
  serviceArea = () => this.http.get<unknown>(api`/service-area`);
}
