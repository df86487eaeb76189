import { HttpClient } from '@angular/common/http';
import { Injectable, inject } from '@angular/core';
import { tap } from 'rxjs';

import { Params, api } from '@/core/http/api';
import { Id } from '@/core/records/common';
import { Coupon } from '@/core/records/coupon';
import { CourierQuotation } from '@/core/records/courier-quotation';
import { putBack } from '@/core/records/lists';
import { Product, ProductCategory } from '@/core/records/product';
import { Shop } from '@/core/records/shop';
import { ShopTabView } from '@/shop/tabs/records';

export interface ProductCategoriesData {
  /** The menu is too long to come whole: its parts lead to the search. */
  only_category: boolean;
  product_categories: ProductCategory[];
  view_products: Product[];
  view_product_title?: string;
}

export interface ShopPageIndex {
  shop: Shop;
  shop_coupons: Coupon[];
  product_categories_data: ProductCategoriesData;
  /** The courier names the delivery fee. */
  is_third_part_delivery: boolean;
  /** The shop shows its goods by tabs instead of as one menu. */
  is_shop_tab_view: boolean;
  shop_tab_views?: ShopTabView[];
  /** The parts of the menu that have a picture, or the first of them, and how many there are. */
  product_grid_categories: ProductCategory[];
  product_grid_category_total: number;
}

/**
 * The shop, with whether it takes orders now. Its page may not say that: then its dishes do, and without dishes it
 * takes them. The label comes from the list through which somebody came, if there was one.
 */
export function withSales({ shop, product_categories_data: menu }: ShopPageIndex, listed?: Shop): Shop {
  const { product_categories = [], view_products = [] } = menu ?? {};
  const dishes = [...view_products, ...product_categories.flatMap(({ products = [] }) => products)];
  const isSelling = !dishes.length || dishes.some((dish) => dish.is_order);
  const [label, color] = isSelling || shop.on_pre_order ? [] : ['영업종료', 'medium'];
  return {
    is_order: isSelling && !shop.on_pre_order,
    is_order_label: listed?.is_order_label ?? label,
    is_order_color: listed?.is_order_color ?? color,
    ...shop,
  };
}

/** All that a shop's page shows, in one request. */
@Injectable({ providedIn: 'root' })
export class ShopPageService {
  private readonly http = inject(HttpClient);

  getIndex = (id: Id, params: Params = {}) =>
    this.http
      .get<ShopPageIndex>(api`/shop-page/${id}/index`, { params })
      .pipe(tap((index) => putBack(['product_grid_categories', 'shop_coupons'], index)));
  getLalamoveQuotation = (id: Id, params: Params) =>
    this.http.get<CourierQuotation>(api`/shop-page/${id}/third-part-delivery`, { params });
}
