import { Injectable, inject } from '@angular/core';
import { Router } from '@angular/router';
import { firstValueFrom } from 'rxjs';

import { ShopEventService } from '@/core/events/shop-event-service';
import { ToastService } from '@/core/feedback/toast-service';
import { Cart } from '@/core/records/cart';
import { Order } from '@/core/records/order';
import { OrderService } from '@/core/transactions/order-service';
import { CartService } from '@/shared/cart/cart-service';

/** Orders again what somebody had. */
@Injectable({ providedIn: 'root' })
export class OrderAgain {
  private readonly cartService = inject(CartService);
  private readonly orderService = inject(OrderService);
  private readonly router = inject(Router);
  private readonly shopEventService = inject(ShopEventService);
  private readonly toastService = inject(ToastService);

  /**
   * Fills the cart with the order's dishes. It holds those of one shop, so the old ones go; on failure they stay, and
   * when the shop has none of the order's any more.
   */
  async reOrder({ id, shop_id }: Pick<Order, 'id' | 'shop_id'>): Promise<void> {
    const page = this.router.url;
    const lines = await firstValueFrom(this.orderService.getOrderItems(id!));
    // Nothing changes for somebody who has left the page meanwhile.
    if (this.router.url !== page) return;
    const items = lines.flatMap(({ product, ...line }) => (product ? [{ ...line, product }] : []));
    if (!items.length) return void this.toastService.warningMiddleToast('상품을 찾을 수 없습니다');
    await this.cartService.deleteCart();
    await this.cartService.saveCart({ ...new Cart(), shop_id, items });
    await this.router.navigateByUrl('/cart');
  }

  async gotoShop({ shop, shop_id }: Pick<Order, 'shop' | 'shop_id'>): Promise<void> {
    await this.router.navigate(['/shops', shop?.id ?? shop_id]);
    if (shop) this.shopEventService.publishShopSelected(shop);
  }
}
