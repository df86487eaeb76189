import { HttpClient } from '@angular/common/http';
import { Injectable, inject } from '@angular/core';
import { map } from 'rxjs';

import { Params, answered, api, quietly } from '../http/api';
import { ShopBanner } from '../records/app-order';
import { Id, Paged, RecordFile } from '../records/common';
import { Product, ProductCategory } from '../records/product';
import { Shop } from '../records/shop';
import { User } from '../records/user';
import { localTime, takeStaticTimes } from './shop-times';

type SomeShop = Partial<Shop>;

export interface DeliveryPrice {
  delivery_type: string;
  delivery_price_text: string;
  pre_delivery_price_text: string;
  distance_text: string;
  pre_distance_text: string;
  duration_text: string;
  lat: number | string;
  lng: number | string;
}

/** Counts, and times in seconds. */
export interface ShopStatistics {
  shop_statistics: Record<
    'delivery_total' | 'delivery_success' | 'delivery_avg' | 'delivery_min' | 'delivery_max',
    number
  >;
  reply_data: Record<'reply_total' | 'reply_success' | 'reply_avg' | 'reply_min' | 'reply_max', number>;
}

export interface ReviewInfo<Comment = unknown> {
  description?: string;
  rate_info?: { shop_comment_pin: Comment | null; shop_comment_info: unknown } | null;
  shop_comments?: Comment[];
  review_total?: number;
  has_next_page?: boolean;
}

export interface ShopImage extends RecordFile {
  type: 'shop-file' | 'shop-comment-file' | 'product-file';
}

const times = [
  'sales_time_start',
  'sales_time_end',
  'break_time_start',
  'break_time_end',
  'delivery_time_start',
  'delivery_time_end',
  'partner_end_at',
  'new_end_at',
  'holiday_start',
  'holiday_end',
];
const switches = {
  disabled_delivery: 'toggle_disabled_delivery',
  holiday: 'toggle_holiday',
  disabled_chat: 'toggle_disabled_chat',
  disabled_reservation: 'toggle_disabled_reservation',
};
const joinedLists = ['payment_methods', 'hygiene', 'weekly_holiday', 'weekly_holiday_weeks', 'lang'];
const weeks = ['sale_time_weeks', 'delivery_time_weeks', 'break_time_weeks'];

/** Shops as customers browse them, and as owners edit and run them. */
@Injectable({ providedIn: 'root' })
export class ShopService {
  private readonly http = inject(HttpClient);

  formatDate = localTime;

  /** Turns the editor's form into the record that the backend stores. Doing it twice changes nothing more. */
  transForm<T extends object>(form: T): T {
    const record = form as Record<string, unknown>;
    takeStaticTimes(record, times);
    for (const [field, toggle] of Object.entries(switches)) record[field] = !record[toggle];
    for (const field of joinedLists) {
      const list = record[field];
      if (Array.isArray(list)) record[field] = list.join(',');
    }
    for (const field of weeks) {
      for (const row of record[field] as Record<string, unknown>[]) takeStaticTimes(row, ['start_time', 'end_time']);
    }
    return form;
  }

  getShopTrxOptions = (industry: string) =>
    this.http.get<{ value: string; label: string }[]>(api`/shop-trx-options/${industry}`);

  getRadiusShopsV4 = (params: Params) => this.http.get<Paged<SomeShop>>(api`/radius-shops-v4`, { params });
  getAllMass = (params: Params) => this.http.get<Paged<SomeShop>>(api`/shops-mass`, { params });
  /** The backend has two names for the rows. */
  getAll = (params: Params) =>
    this.http
      .get<Partial<Paged<SomeShop>> & { shops?: SomeShop[] }>(api`/shops`, { params })
      .pipe(map(({ data, shops = [], total = 0 }): Paged<SomeShop> => ({ data: data ?? shops, total })));
  getFieldShops = (fields: string) => this.http.get<SomeShop[]>(api`/shops/all/field-shops`, { params: { fields } });
  getFieldShop = (id: Id, fields: string) =>
    this.http.get<SomeShop>(api`/shops/${id}/field-shops`, { params: { fields } });
  getShopDeliveryPrice = (id: Id, place: { ship_lat: number; ship_lng: number }) =>
    this.http.get<DeliveryPrice>(api`/shops/${id}/delivery-price`, { params: place });
  getOrderProductsV2 = (id: Id, params: Params) =>
    this.http.get<Paged<Product>>(api`/shops/${id}/order-products-v2`, { params });
  getLikeProductsV2 = (id: Id, params: Params) =>
    this.http.get<Paged<Product>>(api`/shops/${id}/like-products-v2`, { params });

  getById = (id: Id) => this.http.get<Shop>(api`/shops/${id}`);
  getByIdSimple = (id: Id) => this.http.get<SomeShop>(api`/shops/${id}/simple`);
  getByIdBase = (id: Id) => this.http.get<SomeShop>(api`/shops/${id}/base`);
  getSocialShareById = (id: Id) =>
    this.http.get<{ description: string; files: RecordFile[] }>(api`/shops/${id}/social-share`);
  getByIdDetailReviewInfo = <Comment>(id: Id, params: Params) =>
    this.http.get<ReviewInfo<Comment>>(api`/shops/${id}/detail-review-info`, { params });
  getByIdNameReviewInfo = <Comment>(id: Id, params: Params) =>
    this.http.get<ReviewInfo<Comment>>(api`/shops/${id}/name-review-info`, { params });
  getByIdStatistics = (id: Id) => this.http.get<ShopStatistics>(api`/shops/${id}/statistics`);
  getByIdPieces = (id: Id) => this.http.get<SomeShop>(api`/shops/${id}/pieces`);
  getByIdLocation = (id: Id) => this.http.get<SomeShop>(api`/shops/${id}/location`);
  getByIdSalesTime = (id: Id) => this.http.get<SomeShop>(api`/shops/${id}/sales-time`);
  getShopProductSearchV2 = (id: Id, params: Params) =>
    this.http.get<Paged<Product> & { row_count: number }>(api`/shops/${id}/product-search-v2`, { params });
  getProductCategoriesDisplay = (id: Id) =>
    this.http.get<ProductCategory[]>(api`/shops/${id}/product-categories-display`);
  getProductCategoriesUpdate = (id: Id) =>
    this.http.get<ProductCategory[]>(api`/shops/${id}/product-categories-update`);

  add = (shop: object) => this.http.post<Shop>(api`/shops`, shop, answered());
  update = (shop: { id?: Id }) => this.http.put<Shop>(api`/shops/${shop.id!}`, shop, answered());
  addLike = (id: Id, userId?: Id) => this.http.post(api`/shops/${id}/likes`, { user_id: userId ?? '' });

  getMyshops = (params: Params = {}) => this.http.get<SomeShop[]>(api`/myshops`, { params });
  getMyshopIds = (how?: ReturnType<typeof quietly>) => this.http.get<Id[]>(api`/myshop-ids`, how);
  getShopProducts = (id: Id) => this.http.get<Product[]>(api`/shops/${id}/products`);
  getResentProducts = (id: Id, params: Params) =>
    this.http.get<Product[]>(api`/shops/${id}/resent-products`, { params });
  getShopBanners = (id: Id) => this.http.get<ShopBanner[]>(api`/shops/${id}/banners`);
  getShopImages = (id: Id, params: Params) => this.http.get<Paged<ShopImage>>(api`/shops/${id}/images`, { params });
  changeSalesStatus = (shop: SomeShop) =>
    this.http.put<SomeShop>(api`/shops/${shop.id!}/sales-status`, shop, answered());
  getWorkersV2 = (id: Id) => this.http.get<(User & { is_approve?: boolean })[]>(api`/shops/${id}/workers-v2`);
  attachWorker = (id: Id, userId: Id) => this.http.post(api`/shops/${id}/attach-worker/${userId}`, {});
  detachWorker = (id: Id, userId: Id) => this.http.post(api`/shops/${id}/detach-worker/${userId}`, {});

  getRadiusShopsV3 = (lat: number, lng: number, params: Params = {}) =>
    this.http.get<Paged<SomeShop>>(api`/radius-shops-v3/${lat}/${lng}`, { params });
  getCoupons = (id: Id) => this.http.get<unknown>(api`/shops/${id}/coupons`);
  getByIdBaseProductCategory = (id: Id) => this.http.get<unknown>(api`/shops/${id}/base-product-category`);
  getByIdDescription = (id: Id) => this.http.get<unknown>(api`/shops/${id}/description`);
  getProductCategoriesProducts = (id: Id) => this.http.get<unknown>(api`/shops/${id}/product-categories-products`);
  getProductCategoriesData = (id: Id) => this.http.get<unknown>(api`/shops/${id}/product-categories-data`);
  delete = (id: Id) => this.http.delete(api`/shops/${id}`);
  getIdNameInfoShops = (params: Params = {}) => this.http.get<unknown>(api`/shops/all/idname-info-shops`, { params });
  getViewProducts = (id: Id) => this.http.get<unknown>(api`/shops/${id}/view-products`);
  getFiles = (id: Id) => this.http.get<unknown>(api`/shops/${id}/files`);
  addComment = (comment: { shop_id: Id }) => this.http.post(api`/shops/${comment.shop_id}/comments`, comment);
  addOrderCommentV2 = (orderId: Id, comment: object) => this.http.post(api`/order-comments/${orderId}`, comment);
  updateComment = (comment: { id: Id; shop_id: Id }) =>
    this.http.put(api`/shops/${comment.shop_id}/comments/${comment.id}`, comment);
  getOwnerShips = (id: Id) => this.http.get<unknown>(api`/shops/${id}/ownerships`);
  addOwnership = (ownership: { shop_id: Id }) => this.http.post(api`/shops/${ownership.shop_id}/ownerships`, ownership);
  updateOwnership = (ownership: { shop_id: Id; user_id: Id }) =>
    this.http.put(api`/shops/${ownership.shop_id}/ownerships/${ownership.user_id}`, ownership);
  deleteOwnership = (ownership: { shop_id: Id; user_id: Id }) =>
    this.http.delete(api`/shops/${ownership.shop_id}/ownerships/${ownership.user_id}`);
  getWorkers = (id: Id) => this.http.get<unknown>(api`/shops/${id}/workers`);
}
