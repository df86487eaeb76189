import { EnvironmentInjector, Injector, createEnvironmentInjector } from '@angular/core';

import { Router } from '@angular/router';
import { firstValueFrom } from 'rxjs';

import { Product } from '@/core/records/product';
import { Checkout } from '@/checkout/page/checkout';
import { Placing } from '@/checkout/placing/placing';
import { OrderType } from '@/core/records/order';
import { UserService } from '@/core/user/user-service';
import { CartService } from '@/shared/cart/cart-service';

/** What somebody would like to eat, and where it comes from. */
export interface Wish {
  product: Product;
  type: OrderType;
}

const pause = (ms: number) => new Promise((resolve) => setTimeout(resolve, ms));
const chance = (part: number) => Math.random() < part;

/**
 * From the cart to the order, by the checkout's own button, until the cart is gone. On the way people get hungrier, and
 * some have the checkout open in two tabs. Answers how much they believe to have ordered: they were told if an earlier
 * try had come through after all.
 */
export async function order(injector: Injector, name: string, wish: Wish, heard: () => boolean): Promise<number[]> {
  const cart = injector.get(CartService);
  const line = { product: wish.product, options: [] };
  let qty = 1;
  const tried: number[] = [];
  await cart.addForShop({ ...line, qty }, wish.product.shop_id);
  const windows = Array.from({ length: chance(0.1) ? 2 : 1 }, () => openCheckout(injector, name, wish));
  const tabs = await Promise.all(windows);
  while (await cart.getCart()) {
    if (heard() && (await hasArrived(injector, name))) {
      // The one that they had given up for lost: enough for today.
      await cart.deleteCart();
      qty = 0;
      break;
    }
    tried.push(qty);
    await Promise.all(tabs.map(({ placing }) => placing.orderConfirm().catch(() => undefined)));
    if (!heard() && chance(0.2)) {
      // Its order may have come through in this moment.
      const more = { ...line, qty: qty + 1 };
      qty = await cart.updateCartItem(more).then(
        () => more.qty,
        () => qty,
      );
    }
    await pause(200);
  }
  for (const { close } of tabs) close();
  return qty ? [qty] : tried;
}

/** Looks among their orders, as the message offers: it may have been about the lunch before. */
async function hasArrived(injector: Injector, name: string): Promise<boolean> {
  for (;;) {
    const orders = firstValueFrom(injector.get(UserService).getMyOrders({ page: 1 }));
    const answer = await orders.catch(() => undefined);
    if (answer) return answer.data.some(({ comment }) => comment === name);
    await pause(200);
  }
}

async function openCheckout(injector: Injector, name: string, { type }: Wish) {
  await injector.get(Router).navigateByUrl(`/checkout/${type}`);
  const page = createEnvironmentInjector([Checkout, Placing], injector.get(EnvironmentInjector));
  const checkout = page.get(Checkout);
  while (!checkout.sums()) {
    await checkout.start(type);
    for (let i = 0; i < 100 && !checkout.sums() && !checkout.errorGetCheckout(); i++) await pause(10);
  }
  checkout.choose({ comment: name, payment_method: 'meet-cash' });
  return { placing: page.get(Placing), close: () => page.destroy() };
}
