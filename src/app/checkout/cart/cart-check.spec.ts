import { TestBed } from '@angular/core/testing';
import { Router, provideRouter } from '@angular/router';
import { provideIonicAngular } from '@ionic/angular/provide';
import { provideTranslateService } from '@ngx-translate/core';
import { Subject } from 'rxjs';
import { provideHttpClient } from '@angular/common/http';

import { AlertService } from '@/core/feedback/alert-service';
import { SoundService } from '@/core/feedback/sound-service';
import { ToastService } from '@/core/feedback/toast-service';
import { Cart, CartItem } from '@/core/records/cart';
import { Shop } from '@/core/records/shop';
import { User } from '@/core/records/user';
import { CartCheck as Answer, OrderService } from '@/core/transactions/order-service';
import { UserService } from '@/core/user/user-service';
import { KeyValueStore, MemoryStore } from '@/platform/key-value-store';
import { CartService } from '@/shared/cart/cart-service';
import { CartState } from '@/shared/cart/cart-state';
import { CourierFee } from '@/shop/page/courier-fee';

import { CartCheck } from './cart-check';

describe('the cart on its way to the checkout', () => {
  const toasts = { warningMiddleToast: vi.fn(), dangerBottomToast: vi.fn() };
  const confirm = vi.fn();
  let answers: Subject<Answer>[];
  let check: CartCheck;
  let carts: CartService;

  const line = (id: number, qty: number, fields: Partial<CartItem> = {}): CartItem => ({
    product: { id, shop_id: 7, price: 50_000, stock: 5 },
    qty,
    options: [],
    ...fields,
  });
  const shop = (fields: Partial<Shop> = {}) =>
    Object.assign(new Shop(), { id: 7, is_delivery: true, is_order: true, owner: { id: 99 } }, fields);
  const cartOf = (items: CartItem[]): Cart => ({ ...new Cart(), shop_id: 7, items });
  const answerOf = (items: CartItem[], fields: Partial<Shop> = {}, more: Partial<Answer> = {}): Answer => ({
    cart: cartOf(items),
    shop: shop(fields),
    promotions: [],
    shop_coupons: [],
    is_block: false,
    is_third_part_delivery: false,
    ...more,
  });
  const settle = () => new Promise((resolve) => setTimeout(resolve, 20));
  const answer = async (value: Answer) => {
    const asked = answers.at(-1)!;
    asked.next(value);
    asked.complete();
    await settle();
  };

  beforeEach(async () => {
    vi.clearAllMocks();
    answers = [];
    const checkCart = () => {
      answers.push(new Subject());
      return answers.at(-1)!;
    };
    TestBed.configureTestingModule({
      providers: [
        CartCheck,
        CourierFee,
        provideHttpClient(),
        provideIonicAngular(),
        provideRouter([]),
        provideTranslateService(),
        { provide: AlertService, useValue: { confirm } },
        { provide: KeyValueStore, useClass: MemoryStore },
        { provide: OrderService, useValue: { checkCart } },
        { provide: SoundService, useValue: { playSelection: () => undefined } },
        { provide: ToastService, useValue: toasts },
      ],
    });
    carts = TestBed.inject(CartService);
    await carts.addForShop(line(1, 2), 7);
    await TestBed.inject(UserService).saveCurrentUser({ ...new User(), id: 1 });
    check = TestBed.inject(CartCheck);
    void check.open();
    await settle();
  });

  it('takes the prices of the backend, not its own', async () => {
    await answer(answerOf([line(1, 2, { product: { id: 1, shop_id: 7, price: 60_000 } })]));
    expect(check.totals().grandTotal).toBe(120_000);
    expect((await carts.getCart())?.sub_total).toBe(120_000);
  });

  it.each([
    ['another dish', line(2, 1), [line(1, 2), line(2, 1)]],
    ['one more of the same', line(1, 1), [line(1, 3)]],
  ])('asks again when %s came into the cart while it was asking', async (_, added, lines) => {
    await carts.addForShop(added, 7);
    await answer(answerOf([line(1, 2)]));
    expect(answers).toHaveLength(2);
    await answer(answerOf(lines));
    expect(check.items()).toMatchObject(lines.map(({ qty }) => ({ qty })));
    expect(check.loading()).toBe(false);
  });

  it.each([
    ['ordered the cart', () => TestBed.inject(KeyValueStore).remove(['tovelo:cart']), []],
    ['changed the cart', () => TestBed.inject(KeyValueStore).write('tovelo:cart', cartOf([line(1, 3)])), [{ qty: 3 }]],
  ])('leaves the cart as it is when another window has %s while it was asking', async (_, act, lines) => {
    await act();
    await answer(answerOf([line(1, 2)]));
    expect([check.items(), await carts.getCartItems()]).toMatchObject([lines, lines]);
  });

  it('asks about a cart that another window has begun with another shop', async () => {
    await answer(answerOf([line(1, 2)]));
    await TestBed.inject(KeyValueStore).write('tovelo:cart', { ...cartOf([line(3, 1)]), shop_id: 8 });
    window.dispatchEvent(new Event('focus'));
    await settle();
    expect([check.loading(), check.trxOptions(), answers.length]).toEqual([true, [], 2]);
  });

  it('asks nothing as the app is put away after a failed check', async () => {
    answers[0].error(new Error('offline'));
    await settle();
    const hidden = vi.spyOn(document, 'hidden', 'get').mockReturnValue(true);
    document.dispatchEvent(new Event('visibilitychange'));
    await settle();
    hidden.mockRestore();
    expect(answers).toHaveLength(1);
  });

  it('loses no dish that is added just when the answer comes', async () => {
    void carts.addForShop(line(2, 1), 7);
    const answered = answer(answerOf([line(1, 2)]));
    void carts.addForShop(line(3, 1), 7);
    await answered;
    expect(await carts.getCartItems()).toMatchObject([1, 2, 3].map((id) => ({ product: { id } })));
  });

  it('makes one line of two that differed by an option that is gone', async () => {
    await carts.addForShop(line(1, 1, { options: [{ id: 5, name: 'Egg', price: 9_000 }] }), 7);
    await answer(answerOf([line(1, 2)]));
    await answer(answerOf([line(1, 2), line(1, 1)]));
    expect(check.items()).toMatchObject([{ qty: 3 }]);
    void check.open();
    await settle();
    await answer(answerOf([line(1, 3)]));
    expect(answers).toHaveLength(3);
  });

  it('knows lines again that came without options, and asks once about them', async () => {
    const [first] = await carts.getCartItems();
    await carts.saveCart({ ...new Cart(), shop_id: 7, items: [{ ...first, options: undefined }] });
    void check.open();
    await settle();
    const asked = answers.length;
    await answer(answerOf([line(1, 2, { options: undefined })]));
    expect(answers).toHaveLength(asked);
    expect(check.loading()).toBe(false);
    await check.updateCartItem(check.items()[0], 3);
    expect(await carts.getCartItems()).toMatchObject([{ qty: 3 }]);
  });

  it('counts each of many fast taps, however slowly they are stored', async () => {
    await answer(answerOf([line(1, 2)]));
    const store = TestBed.inject(KeyValueStore);
    const write = store.write.bind(store);
    vi.spyOn(store, 'write').mockImplementation(async (...entry) => {
      await settle();
      await write(...entry);
    });
    const taps: Promise<void>[] = [];
    for (let i = 0; i < 4; i++) {
      taps.push(check.updateCartItem(check.items()[0], check.items()[0].qty + 1));
      expect(check.totals().grandTotal).toBe((3 + i) * 50_000);
      await new Promise((resolve) => setTimeout(resolve, 15));
    }
    await Promise.all(taps);
    expect([check.items()[0].qty, (await carts.getCartItems())[0].qty]).toEqual([6, 6]);
    // The last line goes once, however often it is tapped.
    const [last] = check.items();
    await Promise.all([check.deleteCartItem(last), check.deleteCartItem(last)]);
    expect(await carts.getCart()).toBeUndefined();
  });

  it.each<[string, Partial<Shop>, Partial<CartItem>, () => unknown, string]>([
    ['the own shop', { owner: { ...new User(), id: '1' } }, {}, () => toasts.dangerBottomToast, '자신의 상점에'],
    ['a dish that is gone', {}, { status: 'removed' }, () => toasts.warningMiddleToast, '관리자에 의해 삭제된'],
    [
      'one that is gone with its record',
      {},
      { status: 'removed', product: undefined, product_id: '1' },
      () => toasts.warningMiddleToast,
      '관리자에 의해 삭제된',
    ],
    ['too small an order', { limit_price: 100_001 }, {}, () => confirm, '이 상점엔 배달 가능 한 최소'],
  ])('stops at %s', async (_name, fields, item, spy, words) => {
    await answer(answerOf([line(1, 2, item)], fields));
    const go = vi.spyOn(TestBed.inject(Router), 'navigateByUrl');
    await check.gotoCheckout();
    expect(vi.mocked(spy() as typeof confirm).mock.lastCall?.[0]).toContain(words);
    expect(go).not.toHaveBeenCalled();
  });

  it('reaches a shop’s limits exactly, also in cents', async () => {
    const product = { id: 1, shop_id: 7, price: 10.2, discount_price: 8, shop_discount_limit: 0, stock: 5 };
    const limits = { limit_price: 8, limit_free_price: 8, pre_delivery_price: 2 };
    const cart = TestBed.inject(CartState);
    await answer(answerOf([line(1, 1, { product })], limits));
    expect([check.missing(), check.totals().grandTotal, cart.amount()]).toEqual([0, 8, 8]);
  });

  it('drops a complaint about the stock once there is enough', async () => {
    await answer(answerOf([line(1, 8, { status: 'stock', status_text: 'only 5' })]));
    await check.updateCartItem(check.items()[0], 6);
    await settle();
    expect(check.items()[0]).toMatchObject({ qty: 6, status: 'stock' });
    await check.updateCartItem(check.items()[0], 5);
    await settle();
    expect(check.items()[0]).toMatchObject({ qty: 5, status: '' });
  });

  it('chooses the first open way, and none of a shop that is blocked', async () => {
    await answer(answerOf([line(1, 2)], { is_order: false, can_packing: true, is_packing_order: true }));
    expect(check.trx()).toBe('packing');
    void check.check();
    await answer(answerOf([line(1, 2)], {}, { is_block: true }));
    expect(check.trx()).toBeUndefined();
  });

  it('keeps the ways to order while it asks again, and takes a tap on one, but none of another shop', async () => {
    const ways = { can_packing: true, is_packing_order: true };
    await answer(answerOf([line(1, 2)], ways));
    void check.open();
    await settle();
    expect([check.loading(), check.trx()]).toEqual([true, 'delivery']);
    void check.onTrxOption('packing');
    await answer(answerOf([line(1, 2)], ways));
    expect([check.loading(), check.trx()]).toEqual([false, 'packing']);
    await carts.saveCart({ ...new Cart(), shop_id: 8, items: [line(3, 1)] });
    void check.open();
    await settle();
    expect([check.loading(), check.trxOptions()]).toEqual([true, []]);
  });

  it('remembers the chosen way on each page of this cart, and begins the next one anew', async () => {
    const ways = { can_packing: true, is_packing_order: true };
    const open = async (page: CartCheck) => {
      void page.open();
      await settle();
      await answer(answerOf([line(1, 2)], ways));
      return page.trx();
    };
    const other = TestBed.runInInjectionContext(() => new CartCheck());
    expect([await open(check), await open(other)]).toEqual(['delivery', 'delivery']);
    await other.onTrxOption('packing');
    expect(await open(check)).toBe('packing');
    await carts.deleteCart();
    await carts.addForShop(line(1, 2), 7);
    expect(await open(check)).toBe('delivery');
  });
});
