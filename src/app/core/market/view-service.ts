import { HttpClient } from '@angular/common/http';
import { Injectable, inject } from '@angular/core';

import { Params, api } from '@/core/http/api';
import { Id } from '@/core/records/common';
import { Product } from '@/core/records/product';
import { sameId } from '@/core/records/same-id';
import { Shop } from '@/core/records/shop';
import { inTurn } from '@/core/storage/in-turn';
import { StorageService } from '@/core/storage/storage-service';

import { ViewEventService } from './view-event-service';

/** The current records of the ids that were asked for; a record that is gone is missing. */
export interface ViewContent {
  latest_shops?: Shop[];
  latest_products?: Product[];
  store_shops?: Shop[];
  store_products?: Product[];
}

type Row = { id?: Id };

/** What people looked at ("view") and liked ("store") here, newest first. Needs no account, outlives a logout. */
@Injectable({ providedIn: 'root' })
export class ViewService {
  private readonly events = inject(ViewEventService);
  private readonly http = inject(HttpClient);
  private readonly storage = inject(StorageService);
  private readonly inTurn = inTurn();

  viewShop = (shop: Shop) => this.change(this.getViewShops, this.saveShops, put(shop, 20));
  viewProduct = (product: Product) => this.change(this.getViewProducts, this.saveProducts, put(product, 20));
  storeShop = (shop: Shop) => this.change(this.getStoreShops, this.saveStoreShops, put(shop, 40));
  removeStoreShop = (shop: Row) => this.change(this.getStoreShops, this.saveStoreShops, drop<Shop>(shop, 40));
  storeProduct = (product: Product) => this.change(this.getStoreProducts, this.saveStoreProducts, put(product, 20));
  removeStoreProduct = (product: Row) =>
    this.change(this.getStoreProducts, this.saveStoreProducts, drop<Product>(product, 20));

  getViewShops = () => this.read<Shop>('shops');
  getViewProducts = () => this.read<Product>('products');
  getStoreShops = () => this.read<Shop>('store_shops');
  getStoreProducts = () => this.read<Product>('store_products');

  async saveShops(shops: Shop[]): Promise<void> {
    await this.storage.set('shops', shops);
    this.events.publishLatestViewShopsAdded(shops);
  }

  async saveProducts(products: Product[]): Promise<void> {
    await this.storage.set('products', products);
    this.events.publishLatestViewProductsAdded(products);
  }

  async saveStoreShops(shops: Shop[]): Promise<void> {
    await this.storage.set('store_shops', shops);
    this.events.publishStoreShopsAdded(shops);
  }

  async saveStoreProducts(products: Product[]): Promise<void> {
    await this.storage.set('store_products', products);
    this.events.publishStoreProductsAdded(products);
  }

  async clear(): Promise<void> {
    await Promise.all([this.saveShops([]), this.saveProducts([]), this.saveStoreShops([]), this.saveStoreProducts([])]);
  }

  getContent = (params: Params) => this.http.get<unknown>(api`/view/content`, { params });
  getContentV2 = (params: Params) => this.http.get<ViewContent>(api`/view/content-v2`, { params });

  /** Two quick taps on a heart change the list one after the other. */
  private change<T>(read: () => Promise<T[]>, save: (rows: T[]) => Promise<void>, edit: (rows: T[]) => T[]) {
    return this.inTurn(async () => save.call(this, edit(await read())));
  }

  private async read<T>(key: string): Promise<T[]> {
    return (await this.storage.getList<T>(key)) ?? [];
  }
}

const without = <T extends Row>(rows: T[], { id }: Row) => rows.filter((row) => !sameId(row.id, id));
const put =
  <T extends Row>(row: T, limit: number) =>
  (rows: T[]) =>
    [row, ...without(rows, row)].slice(0, limit);
const drop =
  <T extends Row>(row: Row, limit: number) =>
  (rows: T[]) =>
    without(rows, row).slice(0, limit);
