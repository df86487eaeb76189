import { Injectable, inject } from '@angular/core';

import { Id } from '@/core/records/common';
import { inTurn } from '@/core/storage/in-turn';
import { StorageService } from '@/core/storage/storage-service';

/** Which products were looked at lately, in each shop and overall: ids only, newest first. */
@Injectable({ providedIn: 'root' })
export class RecentViewStorageService {
  private readonly storage = inject(StorageService);
  private readonly inTurn = inTurn();
  private readonly storageKey = 'recent_view_shop_products';
  private readonly allStorageKey = 'recent_view_all_products';
  private readonly maxItems = 20;
  private readonly maxAllItems = 30;

  async addProduct(shopId: Id, productId: Id): Promise<void> {
    await this.addShopProduct(shopId, productId);
    await this.addAllProduct(productId);
  }

  getAllShopProducts = async () => (await this.storage.getRecord<Record<string, Id[]>>(this.storageKey)) ?? {};
  getShopProducts = async (shopId: Id) => (await this.getAllShopProducts())[shopId] ?? [];

  addShopProduct = (shopId: Id, productId: Id) =>
    this.inTurn(async () => {
      const shops = await this.getAllShopProducts();
      shops[shopId] = first(productId, shops[shopId], this.maxItems);
      await this.write(this.storageKey, shops);
    });

  clearShopProducts = (shopId: Id) =>
    this.inTurn(async () => {
      const shops = await this.getAllShopProducts();
      if (!shops[shopId]) return;
      delete shops[shopId];
      await this.write(this.storageKey, shops);
    });

  clearAllShopRecentView = () => this.inTurn(() => this.storage.remove(this.storageKey));

  getAllProducts = async () => (await this.storage.getList<Id>(this.allStorageKey)) ?? [];
  addAllProduct = (productId: Id) =>
    this.inTurn(async () =>
      this.write(this.allStorageKey, first(productId, await this.getAllProducts(), this.maxAllItems)),
    );
  clearAllProducts = () => this.inTurn(() => this.storage.remove(this.allStorageKey));

  private write = (key: string, value: unknown) => this.storage.set(key, JSON.stringify(value));
}

const first = (id: Id, ids: Id[] = [], limit: number) => [...new Set([id, ...ids])].slice(0, limit);
