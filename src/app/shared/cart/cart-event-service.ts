import { Injectable } from '@angular/core';
import { Observable, Subject } from 'rxjs';

import { Cart } from '@/core/records/cart';

/** Tells what became of the cart. Only `CartService` publishes here; `CartState` keeps the latest cart. */
@Injectable({ providedIn: 'root' })
export class CartEventService {
  private readonly cartItemTotal = new Subject<number>();
  private readonly cartUpdated = new Subject<Cart | undefined>();

  publishCartItemTotalSubject(total: number): void {
    this.cartItemTotal.next(total);
  }

  getCartItemTotalObservable(): Observable<number> {
    return this.cartItemTotal.asObservable();
  }

  /** Undefined when the cart was deleted. */
  publishCartUpdated(cart?: Cart): void {
    this.cartUpdated.next(cart);
  }

  getCartUpdatedObservable(): Observable<Cart | undefined> {
    return this.cartUpdated.asObservable();
  }
}
