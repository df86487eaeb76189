import { Injectable, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { filter, fromEvent, merge } from 'rxjs';

import { ToastService } from '@/core/feedback/toast-service';
import { Cart, CartItem } from '@/core/records/cart';
import { Id } from '@/core/records/common';
import { Product, ProductCategory } from '@/core/records/product';
import { sameId } from '@/core/records/same-id';
import { inTurn } from '@/core/storage/in-turn';
import { StorageService } from '@/core/storage/storage-service';

import { CartEventService } from './cart-event-service';
import { markOf, unmarked } from './cart-mark';
import { linesOf } from './lines-of';
import { cartTotals, subTotal, unitPrice } from './cart-totals';

const key = 'tovelo:cart';
const typedKey = 'tovelo:cart_typed';

/** The one cart of this device. */
@Injectable({ providedIn: 'root' })
export class CartService {
  private readonly storage = inject(StorageService);
  private readonly events = inject(CartEventService);
  private readonly toastService = inject(ToastService);
  private readonly inTurn = inTurn();

  constructor() {
    // Another window may have ordered the cart by the time somebody looks at this one again.
    merge(fromEvent(window, 'focus'), fromEvent(document, 'visibilitychange'))
      .pipe(
        filter(() => !document.hidden),
        takeUntilDestroyed(),
      )
      .subscribe(() => void this.announce());
  }

  async getCart(): Promise<Cart | undefined> {
    const stored = await this.storage.get<Cart>(key);
    if (!stored) return undefined;
    if (Array.isArray(stored.items) && stored.items.every(isLine)) return stored;
    await this.storage.removeMulti([key, typedKey]);
    void this.toastService.warningMiddleToast('장바구니를 읽을 수 없어 비웠습니다');
    return undefined;
  }

  async getCartItems(): Promise<CartItem[]> {
    return (await this.getCart())?.items ?? [];
  }

  async getCartItemTotal(): Promise<number> {
    return count(await this.getCartItems());
  }

  addCartItem(item: CartItem): Promise<void> {
    return this.inTurn(async () => {
      await this.put(await this.storedCart(), item, (known) => known + item.qty);
    });
  }

  updateCartItem(item: CartItem): Promise<Cart> {
    return this.inTurn(async () => this.put(await this.storedCart(), item, () => item.qty));
  }

  deleteCartItem(item: CartItem): Promise<void> {
    return this.inTurn(async () => this.take(await this.storedCart(), item));
  }

  /** The totals are in the given record at once; what is stored and announced follows. */
  async saveCart(cart: Cart): Promise<void> {
    Object.assign(cart, cartTotals(cart.items));
    await this.inTurn(() => this.store(cart));
  }

  deleteCart(): Promise<void> {
    return this.inTurn(() => this.remove());
  }

  /** Deletes the cart only if it still holds exactly the ordered lines. */
  deleteOrdered(lines: string): Promise<boolean> {
    return this.ifHolds(lines, () => this.remove());
  }

  /** Stores what the backend has made of a cart only if that is still the same. */
  saveChecked(checked: Cart, asked: Cart): Promise<boolean> {
    return this.ifHolds(linesOf(asked), () => this.store(checked));
  }

  /** What people have typed and chosen for their order belongs to the cart, and goes with it. */
  getTyped = <T extends object>() => this.storage.getRecord<T>(typedKey);
  /** Another window may have ordered the cart that was on the page, or begun one with another shop. */
  saveTyped = (typed: object, cart: Cart) => this.ifHolds(linesOf(cart), () => this.storage.set(typedKey, typed));

  /** Tells this window's screens what is stored. Never rejects: a phone that has just woken up may not read. */
  announce(): Promise<void> {
    const tell = async () => this.events.publishCartUpdated(await this.getCart());
    return this.inTurn(tell).catch((error: unknown) => console.warn('cart', error));
  }

  /** Deletes the stored cart, and publishes nothing. */
  clear(): Promise<void> {
    return this.inTurn(() => this.storage.removeKey(key));
  }

  /**
   * Adds a line to its shop's cart, which begins with it when there is none. The cart of another shop
   * stays as it is, and the answer is false, unless it may be replaced.
   */
  addForShop(item: CartItem, shopId: Id | undefined, { replace = false } = {}): Promise<boolean> {
    return this.inTurn(async () => this.join(await this.getCart(), item, shopId, replace));
  }

  /** What a stepper asks for: the line gets the quantity, or leaves the cart at 0. */
  changeQuantity(item: CartItem): Promise<void> {
    return this.inTurn(async () => {
      const cart = await this.getCart();
      if (item.qty < 1) await (cart && this.take(cart, item));
      else if (cart && this.cartItemIndex(cart.items, item) >= 0) await this.put(cart, item, () => item.qty);
      // The line was taken out a moment ago, which the screen didn't know yet: adds it again.
      else await this.join(cart, item, item.product?.shop_id);
    });
  }

  getProductPrice(item: CartItem): number {
    return unitPrice(item);
  }

  cartSubTotal(items: CartItem[]): number {
    return subTotal(items);
  }

  /** Two lines are one when product and options are the same, the options also in their order. */
  cartItemIndex(items: CartItem[], { product, options }: CartItem): number {
    if (!options) return -1;
    const chosen = options.map((option) => option.id);
    return items.findLastIndex(
      (item) =>
        sameId(item.product?.id, product?.id) &&
        item.options &&
        this.compareArrays(
          item.options.map((option) => option.id),
          chosen,
        ),
    );
  }

  /** Joins lines that only differed by an option that is gone. */
  mergeItems(items: CartItem[]): CartItem[] {
    return items.reduce<CartItem[]>((merged, item) => {
      const same = merged[this.cartItemIndex(merged, item)];
      if (!same) return [...merged, item];
      same.qty += item.qty;
      return merged;
    }, []);
  }

  compareArrays(a: unknown[], b: unknown[]): boolean {
    return a.length === b.length && a.every((entry, i) => entry === b[i]);
  }

  /** A menu as one flat list, each category followed by its products with what the cart holds of them. */
  productCartItemsFromCategories(categories: ProductCategory[], items: CartItem[]): (ProductCategory | Product)[] {
    return categories.flatMap((category) => {
      const { products = [] } = category;
      category.is_header = true;
      for (const product of products) {
        if (!product.is_header) product.cartItem = markOf(product, items);
      }
      return [category, ...products];
    });
  }

  async prepareProductCartItem(products: Product[]): Promise<void> {
    const items = await this.getCartItems();
    for (const product of products) product.cartItem = markOf(product, items);
  }

  private ifHolds(lines: string, change: () => Promise<unknown>): Promise<boolean> {
    return this.inTurn(async () => {
      const isSame = linesOf((await this.getCart()) ?? new Cart()) === lines;
      if (isSame) await change();
      return isSame;
    });
  }

  private async storedCart(): Promise<Cart> {
    const cart = await this.getCart();
    if (!cart) throw new Error('There is no cart to change');
    return cart;
  }

  private async join(cart: Cart | undefined, item: CartItem, shopId?: Id, replace = false): Promise<boolean> {
    if (cart?.shop_id == null) {
      await this.store({ ...new Cart(), shop_id: shopId, items: [item] });
    } else if (sameId(cart.shop_id, shopId)) {
      await this.put(cart, item, (known) => known + item.qty);
    } else if (replace) {
      await this.remove();
      return this.join(undefined, item, shopId);
    } else {
      return false;
    }
    return true;
  }

  private put(cart: Cart, item: CartItem, qty: (known: number) => number): Promise<Cart> {
    const line = cart.items[this.cartItemIndex(cart.items, item)];
    if (line) Object.assign(line, { qty: qty(line.qty), product: item.product });
    else cart.items.push(item);
    return this.store(cart);
  }

  private async take(cart: Cart, item: CartItem): Promise<void> {
    const line = this.cartItemIndex(cart.items, item);
    cart.items = cart.items.filter((_, i) => i !== line);
    await (cart.items.length ? this.store(cart) : this.remove());
  }

  private async store(cart: Cart): Promise<Cart> {
    const items = cart.items.map((item) => (item.product ? { ...item, product: unmarked(item.product) } : item));
    const stored: Cart = { ...cart, ...cartTotals(items), items };
    await this.storage.set(key, stored);
    this.events.publishCartItemTotalSubject(count(items));
    this.events.publishCartUpdated(stored);
    return stored;
  }

  private async remove(): Promise<void> {
    await this.storage.removeMulti([key, typedKey]);
    this.events.publishCartUpdated();
    this.events.publishCartItemTotalSubject(0);
  }
}

const isLine = (item: Partial<CartItem> | null) => Number.isFinite(item?.qty) && Array.isArray(item?.options ?? []);

const count = (items: CartItem[]) => items.reduce((total, item) => total + item.qty, 0);
