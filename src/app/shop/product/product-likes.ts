import { Injectable, computed, inject, signal } from '@angular/core';

import { SoundService } from '@/core/feedback/sound-service';
import { Id } from '@/core/records/common';
import { Product } from '@/core/records/product';
import { sameId } from '@/core/records/same-id';
import { UserService } from '@/core/user/user-service';

import { ProductService } from '@/core/market/product-service';
import { ViewEventService } from '@/core/market/view-event-service';
import { ViewService } from '@/core/market/view-service';
import { busy } from '@/shared/once/busy';

/** Which products this device's user likes, for every heart on the screen. */
@Injectable({ providedIn: 'root' })
export class ProductLikes {
  private readonly productService = inject(ProductService);
  private readonly soundService = inject(SoundService);
  private readonly userService = inject(UserService);
  private readonly viewService = inject(ViewService);
  private readonly toggling = busy({ rest: true });
  private readonly liked = signal<Product[]>([]);

  constructor() {
    inject(ViewEventService)
      .getStoreProductsObservable()
      .subscribe((products) => this.liked.set(products));
    void this.viewService.getStoreProducts().then((products) => this.liked.set(products));
  }

  isLiked = (id: () => Id | undefined) => computed(() => this.liked().some((product) => sameId(product.id, id())));

  /** The count in the record changes with the heart. */
  countOf({ likes_count }: Product): number {
    this.liked();
    return likes_count ?? 0;
  }

  /** The record's own count goes along. Only a like is told to the backend. */
  toggle(product: Product): Promise<void> {
    return this.toggling.run(() => this.change(product));
  }

  private async change(product: Product): Promise<void> {
    if (!product.id) return;
    void this.soundService.playSelection();
    if (this.liked().some(({ id }) => sameId(id, product.id))) {
      product.likes_count = Math.max(0, (product.likes_count ?? 0) - 1);
      await this.viewService.removeStoreProduct(product);
      return;
    }
    product.likes_count = (product.likes_count ?? 0) + 1;
    await this.viewService.storeProduct(product);
    const user = await this.userService.getCurrentUser();
    this.productService.addShopProductLike(product.shop_id!, product.id, user?.id).subscribe({ error: () => {} });
  }
}
