import { Injectable, inject } from '@angular/core';
import { Router } from '@angular/router';
import { firstValueFrom } from 'rxjs';

import { ShopEventService } from '@/core/events/shop-event-service';
import { Cart } from '@/core/records/cart';
import { Order } from '@/core/records/order';
import { OrderService } from '@/core/transactions/order-service';
import { CartService } from '@/shared/cart/cart-service';

/** From what somebody had to the next meal. */
@Injectable({ providedIn: 'root' })
export class OrderAgain {
  private readonly cartService = inject(CartService);
  private readonly orderService = inject(OrderService);
  private readonly router = inject(Router);
  private readonly shopEventService = inject(ShopEventService);

  /** The cart holds one shop's dishes, so whatever it held goes. Without an answer it stays as it was. */
  async reOrder({ id, shop_id }: Pick<Order, 'id' | 'shop_id'>): Promise<void> {
    const page = this.router.url;
    const lines = await firstValueFrom(this.orderService.getOrderItems(id!));
    // Whoever has left meanwhile keeps place and cart.
    if (this.router.url !== page) return;
    const items = lines.flatMap(({ product, ...line }) => (product ? [{ ...line, product }] : []));
    await this.cartService.deleteCart();
    await this.cartService.saveCart({ ...new Cart(), shop_id, items });
    await this.router.navigateByUrl('/cart');
  }

  async gotoShop({ shop, shop_id }: Pick<Order, 'shop' | 'shop_id'>): Promise<void> {
    await this.router.navigate(['/shops', shop.id ?? shop_id]);
    this.shopEventService.publishShopSelected(shop);
  }
}
