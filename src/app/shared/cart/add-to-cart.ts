import { Injectable, inject } from '@angular/core';

import { AlertService } from '@/core/feedback/alert-service';
import { ToastService } from '@/core/feedback/toast-service';
import { CartItem } from '@/core/records/cart';
import { Id } from '@/core/records/common';
import { Product } from '@/core/records/product';

import { CartService } from './cart-service';

/**
 * The one way into the cart, which holds the goods of one shop: a line of another shop asks first
 * whether it may replace what is there. The answer tells whether the line went in.
 *
 *   if (await this.addToCart.add(line)) this.close();
 */
@Injectable({ providedIn: 'root' })
export class AddToCart {
  private readonly carts = inject(CartService);
  private readonly alerts = inject(AlertService);
  private readonly toasts = inject(ToastService);
  private question?: Promise<boolean>;

  /** A line with its quantity and options as chosen. */
  async add(item: CartItem, shopId: Id | undefined = item.product?.shop_id): Promise<boolean> {
    const added = await this.put(item, shopId);
    if (added) void this.toasts.warningMiddleToast('장바구니에 메뉴가 추가되었습니다');
    return added;
  }

  /** One piece without options, and without a toast: the list shows it at once. */
  addOne(product: Product): Promise<boolean> {
    return this.put({ ...new CartItem(), product, product_id: product.id, qty: 1 }, product.shop_id);
  }

  private async put(item: CartItem, shopId: Id | undefined): Promise<boolean> {
    try {
      if (await this.carts.addForShop(item, shopId)) return true;
      // Two quick taps are asked about once.
      this.question ??= this.mayReplace().finally(() => (this.question = undefined));
      return (await this.question) && (await this.carts.addForShop(item, shopId, { replace: true }));
    } catch (error) {
      console.warn('cart', error);
      void this.toasts.dangerBottomToast('장바구니에 담지 못했습니다');
      return false;
    }
  }

  private async mayReplace(): Promise<boolean> {
    let confirmed = false;
    const alert = await this.alerts.confirm(
      '장바구니에는 같은 가게의 메뉴만 담을 수 있습니다',
      () => (confirmed = true),
      '선택하신 메뉴를 장바구니에 담을 경우 이전에 담은 메뉴가 삭제됩니다',
    );
    await alert.onWillDismiss();
    return confirmed;
  }
}
