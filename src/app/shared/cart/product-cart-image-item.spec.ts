import { ComponentFixture, TestBed } from '@angular/core/testing';
import { provideIonicAngular } from '@ionic/angular/provide';
import { provideTranslateService } from '@ngx-translate/core';

import { AlertService } from '@/core/feedback/alert-service';
import { SoundService } from '@/core/feedback/sound-service';
import { ToastService } from '@/core/feedback/toast-service';
import { Product } from '@/core/records/product';
import { StorageService } from '@/core/storage/storage-service';

import { CartService } from './cart-service';
import { ProductCartImageItem } from './product-cart-image-item';
import { ProductModalOpener } from './product-modal-opener';

describe('app-product-cart-image-item', () => {
  const rolls: Product = { id: 2, shop_id: 7, name: 'Rolls', price: 45000, is_order: true };
  const open = vi.fn();
  const toast = vi.fn();
  let answer: boolean;
  const asked = vi.fn(async (_header: string, confirm: () => unknown) => {
    if (answer) confirm();
    return { onWillDismiss: () => new Promise((closed) => setTimeout(closed, 300)) };
  });
  let carts: CartService;
  let fixture: ComponentFixture<ProductCartImageItem>;

  beforeEach(async () => {
    vi.clearAllMocks();
    TestBed.configureTestingModule({
      providers: [
        provideIonicAngular(),
        provideTranslateService(),
        { provide: AlertService, useValue: { confirm: asked } },
        { provide: SoundService, useValue: { playSelection: async () => undefined } },
        { provide: ToastService, useValue: { warningBottomToast: toast } },
        { provide: ProductModalOpener, useValue: { open } },
      ],
    });
    await TestBed.inject(StorageService).clear();
    carts = TestBed.inject(CartService);
  });

  const show = async (product: Product) => {
    fixture = TestBed.createComponent(ProductCartImageItem);
    fixture.componentRef.setInput('product', product);
    await fixture.whenStable();
  };
  const buttons = () => [...(fixture.nativeElement as HTMLElement).querySelectorAll('button')];
  const inCart = async () => (await carts.getCartItems()).map((item) => [item.product?.name, item.qty]);
  /** What the corner shows once the cart has settled. */
  const corner = async (text: string) => {
    await vi.waitFor(async () => {
      await fixture.whenStable();
      expect(fixture.nativeElement.querySelector('.corner').textContent.trim()).toBe(text);
    });
  };

  it('turns into a stepper with the first piece and back with the last', async () => {
    await show(rolls);
    expect(buttons()).toHaveLength(1);
    buttons()[0].click();
    await corner('1');
    const [minus, plus] = buttons();
    plus.click();
    plus.click();
    minus.click();
    await corner('2');
    await vi.waitFor(async () => expect(await inCart()).toEqual([['Rolls', 2]]));

    minus.click();
    minus.click();
    await corner('');
    // A tap too many doesn't open the dish.
    expect(fixture.nativeElement.style.pointerEvents).toBe('none');
    await vi.waitFor(async () => expect(await carts.getCart()).toBeUndefined());
  });

  it('takes no tap while its page slides in', async () => {
    await show(rolls);
    // As Ionic does with the whole page.
    fixture.nativeElement.style.pointerEvents = 'none';
    expect(getComputedStyle(buttons()[0]).pointerEvents).toBe('none');
  });

  it('keeps the focus on the button that adds', async () => {
    await show(rolls);
    buttons()[0].focus();
    buttons()[0].click();
    await corner('1');
    await vi.waitFor(() => expect(document.activeElement).toBe(buttons()[1]));
    buttons()[0].focus();
    buttons()[0].click();
    await corner('');
    await vi.waitFor(() => expect(document.activeElement).toBe(buttons()[0]));
  });

  it('shows nothing of a cart that another window has ordered, and adds one', async () => {
    await show(rolls);
    await carts.addForShop({ product: rolls, qty: 3, options: [] }, 7);
    await corner('3');
    const storage = TestBed.inject(StorageService);
    await storage.remove('tovelo:cart');
    // A phone that has just woken up may not read at first.
    vi.spyOn(storage, 'get').mockRejectedValueOnce(new Error('asleep'));
    for (let look = 0; look < 2; look++) window.dispatchEvent(new Event('focus'));
    await corner('');
    buttons()[0].click();
    await corner('1');
  });

  it('counts two quick first taps', async () => {
    await show(rolls);
    const [add] = buttons();
    add.click();
    add.click();
    await corner('2');
    expect(await inCart()).toEqual([['Rolls', 2]]);
  });

  it('takes no more than there is, however fast it is tapped', async () => {
    await show({ ...rolls, is_stock: true, stock: 2 });
    const [add] = buttons();
    for (let tap = 0; tap < 4; tap++) add.click();
    await corner('2');
    expect(await inCart()).toEqual([['Rolls', 2]]);
  });

  it.each([
    [false, [['Noodles', 1]]],
    [true, [['Rolls', 2]]],
  ])('asks once before it replaces the cart of another shop: %s', async (confirmed, left) => {
    await carts.addForShop({ product: { name: 'Noodles', price: 1 }, qty: 1, options: [] }, 8);
    answer = confirmed;
    await show(rolls);
    const [add] = buttons();
    add.click();
    add.click();
    await vi.waitFor(() => expect(asked).toHaveBeenCalledOnce());
    await asked.mock.results[0].value.then((alert: { onWillDismiss: () => Promise<unknown> }) => alert.onWillDismiss());
    await vi.waitFor(async () => expect(await inCart()).toEqual(left));
    expect(asked).toHaveBeenCalledOnce();
  });

  it('leaves the choice of options to the modal and shows what it added', async () => {
    const noodles = { ...rolls, option_sets_count: 1 };
    await show(noodles);
    buttons()[0].click();
    expect(open).toHaveBeenCalledWith(noodles);
    await carts.addForShop({ product: noodles, qty: 3, options: [{ id: 5, price: 0 }] }, 7);
    await corner('3');
    expect(buttons()).toHaveLength(1);
  });

  it('says that a product takes no orders', async () => {
    await show({ ...rolls, is_order: false });
    buttons()[0].click();
    expect(toast).toHaveBeenCalledWith('메뉴를 준비중입니다');
    expect(await carts.getCart()).toBeUndefined();
  });
});
