import { TestBed } from '@angular/core/testing';

import { ToastService } from '@/core/feedback/toast-service';
import { Cart, CartItem } from '@/core/records/cart';
import { Product } from '@/core/records/product';
import { StorageService } from '@/core/storage/storage-service';

import { CartEventService } from './cart-event-service';
import { CartService } from './cart-service';
import { cartTotals } from './cart-totals';
import cases from './totals-cases.json';

const noodles: Product = { id: 1, shop_id: 7, name: 'Bún chả', price: 75000 };
const rolls: Product = { id: 2, shop_id: 7, name: 'Rolls', price: 45000 };
const line = (product: Product, qty = 1, options: number[] = []): CartItem => ({
  product,
  qty,
  options: options.map((id) => ({ id, price: 5000 })),
});
const cartOf = (...items: CartItem[]): Cart => ({ ...new Cart(), shop_id: 7, items });

describe('CartService', () => {
  let carts: CartService;
  let events: unknown[];

  const warningMiddleToast = vi.fn();

  beforeEach(async () => {
    TestBed.configureTestingModule({ providers: [{ provide: ToastService, useValue: { warningMiddleToast } }] });
    carts = TestBed.inject(CartService);
    await TestBed.inject(StorageService).clear();
    events = [];
    const bus = TestBed.inject(CartEventService);
    bus.getCartItemTotalObservable().subscribe((total) => events.push(total));
    bus.getCartUpdatedObservable().subscribe((cart) => events.push(cart ? cart.items.length + ' lines' : 'none'));
  });

  const quantities = async () => (await carts.getCartItems()).map(({ product, qty }) => `${qty} ${product?.name}`);

  it.each(cases)('totals of $name', ({ items, sub_total, discount_amount }) => {
    expect(cartTotals(items)).toEqual({ sub_total, discount_amount });
  });

  it('takes a dish or an option without a price for free', () => {
    expect(cartTotals([{ ...line(noodles), options: [{ id: 5 }] }]).sub_total).toBe(75000);
    expect(cartTotals([{ product: { id: 6 }, qty: 2, options: [{ id: 5, price: 1000 }] }]).sub_total).toBe(2000);
  });

  it('writes the totals into the given record at once, then stores, then announces', async () => {
    const cart = cartOf(line(noodles, 2));
    const saved = carts.saveCart(cart);
    expect(cart.sub_total).toBe(150000);
    expect(events).toEqual([]);
    await saved;
    expect(events).toEqual([2, '1 lines']);
    expect(await carts.getCart()).toMatchObject({ shop_id: 7, sub_total: 150000 });
  });

  it('merges what is the same and keeps apart what is not', async () => {
    await carts.saveCart(cartOf(line(noodles, 1, [5, 6])));
    await carts.addCartItem(line({ ...noodles, id: '1', price: 80000 }, 2, [5, 6]));
    await carts.addCartItem(line(noodles, 1, [6, 5]));
    await carts.addCartItem(line(noodles));
    await carts.addCartItem({ product: noodles, qty: 1, options: undefined });
    await carts.addCartItem({ product: noodles, qty: 1, options: undefined });
    const items = await carts.getCartItems();
    expect(items.map((item) => item.qty)).toEqual([3, 1, 1, 1, 1]);
    expect(items[0].product?.price).toBe(80000);
  });

  it('loses nothing when taps come faster than the store', async () => {
    await carts.saveCart(cartOf(line(noodles)));
    await Promise.all([
      carts.addCartItem(line(rolls)),
      carts.addCartItem(line(noodles, 2)),
      carts.addCartItem(line(rolls)),
      carts.updateCartItem(line(noodles, 5)),
    ]);
    expect(await quantities()).toEqual(['5 Bún chả', '2 Rolls']);
  });

  it('starts one cart for two first taps', async () => {
    await Promise.all([carts.addForShop(line(noodles), 7), carts.addForShop(line(rolls), '7')]);
    expect(await quantities()).toEqual(['1 Bún chả', '1 Rolls']);
  });

  it('keeps the cart of another shop until it may be replaced', async () => {
    await carts.saveCart(cartOf(line(noodles)));
    const other = line({ ...rolls, shop_id: 8 });
    await expect(carts.addForShop(other, 8)).resolves.toBe(false);
    expect(await quantities()).toEqual(['1 Bún chả']);
    events.length = 0;
    await expect(carts.addForShop(other, 8, { replace: true })).resolves.toBe(true);
    expect(await carts.getCart()).toMatchObject({ shop_id: 8, sub_total: 45000 });
    expect(events).toEqual(['none', 0, 1, '1 lines']);
  });

  it('lets a stepper take a line out and back in between two drawings', async () => {
    await carts.saveCart(cartOf(line(noodles)));
    await Promise.all([carts.changeQuantity(line(noodles, 0)), carts.changeQuantity(line(noodles, 1))]);
    expect(await quantities()).toEqual(['1 Bún chả']);
  });

  it.each([{ items: 'noodles' }, { items: [null] }, 7])('begins anew after %j, and says so', async (broken) => {
    warningMiddleToast.mockClear();
    await TestBed.inject(StorageService).set('tovelo:cart', broken);
    expect(await carts.getCartItems()).toEqual([]);
    expect(warningMiddleToast).toHaveBeenCalledOnce();
    expect(await carts.addForShop(line(noodles), 7)).toBe(true);
    expect(await quantities()).toEqual(['1 Bún chả']);
  });

  it('deletes the cart with its last line', async () => {
    await carts.saveCart(cartOf(line(noodles), line(rolls)));
    await carts.deleteCartItem(line(noodles));
    events.length = 0;
    await carts.deleteCartItem(line(rolls));
    expect(await carts.getCart()).toBeUndefined();
    expect(events).toEqual(['none', 0]);
  });

  it('refuses a change without a cart and goes on afterwards', async () => {
    await expect(carts.addCartItem(line(noodles))).rejects.toThrow();
    expect(events).toEqual([]);
    await carts.saveCart(cartOf(line(noodles)));
    expect(await carts.getCartItemTotal()).toBe(1);
  });

  it('marks listed products without ever storing the marks', async () => {
    await carts.saveCart(cartOf(line(noodles, 2, [5]), line(noodles, 1)));
    const menu: Product[] = [{ ...noodles, name: 'Bún chả Hà Nội' }, { ...rolls }];
    await carts.prepareProductCartItem(menu);
    await carts.prepareProductCartItem(menu);
    expect(menu[0].cartItem).toMatchObject({ qty: 2, options: [{ id: 5 }], product: { name: 'Bún chả Hà Nội' } });
    expect(menu[1].cartItem).toMatchObject({ qty: 0, options: [], product_id: 2 });

    await carts.addCartItem(line(menu[1]));
    expect(JSON.stringify(await carts.getCart())).not.toContain('cartItem');
  });

  it('turns a menu into one list of headers and marked products', () => {
    const category = { name: 'Noodles', products: [{ ...noodles }] };
    const list = carts.productCartItemsFromCategories([category], [line(noodles, 3)]);
    expect(list).toEqual([
      expect.objectContaining({ name: 'Noodles', is_header: true }),
      expect.objectContaining({ name: 'Bún chả', cartItem: expect.objectContaining({ qty: 3 }) }),
    ]);
  });
});
