import { Injectable, inject } from '@angular/core';

import { ShopCategory } from '../records/home';
import { StorageService } from '../storage/storage-service';

const key = 'tovelo:shop_categories';

@Injectable({ providedIn: 'root' })
export class ShopCategoryStorage {
  private readonly storage = inject(StorageService);

  setShopCategories = (categories: ShopCategory[]) => this.storage.set(key, categories);
  getShopCategories = () => this.storage.getList<ShopCategory>(key);
}
