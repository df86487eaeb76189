import { Injectable, computed, inject, signal } from '@angular/core';

import { Cart, CartItem } from '@/core/records/cart';
import { Product } from '@/core/records/product';

import { CartEventService } from './cart-event-service';
import { markOf } from './cart-mark';
import { CartService } from './cart-service';
import { cartAmount } from './cart-totals';

/**
 * The cart as screens show it: badges, the cart button, what is in the cart of a list's products.
 *
 *   readonly cart = inject(CartState);
 *   <span class="count-badge">{{ cart.total() }}</span>
 *   {{ cart.amount() | mycurrency: cart.currency() }}
 */
@Injectable({ providedIn: 'root' })
export class CartState {
  private readonly current = signal<Cart | undefined>(undefined);
  readonly cart = this.current.asReadonly();
  private readonly items = computed(() => this.current()?.items ?? []);
  /** How many pieces. */
  readonly total = computed(() => this.items().reduce((total, item) => total + item.qty, 0));
  /** What the goods cost after their discounts. */
  readonly amount = computed(() => cartAmount(this.current()));
  readonly currency = computed(() => this.items()[0]?.product?.currency);

  constructor() {
    inject(CartEventService)
      .getCartUpdatedObservable()
      .subscribe((cart) => this.current.set(cart));
    void inject(CartService).announce();
  }

  /** The product's first line, or one of quantity 0. */
  markOf(product: Product): CartItem {
    return markOf(product, this.items());
  }
}
