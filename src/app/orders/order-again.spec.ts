import { TestBed } from '@angular/core/testing';
import { provideRouter } from '@angular/router';
import { of, throwError } from 'rxjs';

import { ToastService } from '@/core/feedback/toast-service';
import { noAnswer } from '@/core/records/common';
import { OrderService } from '@/core/transactions/order-service';
import { KeyValueStore, MemoryStore } from '@/platform/key-value-store';
import { CartService } from '@/shared/cart/cart-service';

import { provideTextsIn } from '../../testing/texts';
import { OrderAgain } from './order-again';

it('keeps the cart until dishes of the old order are there', async () => {
  const line = (id: number) => ({ product: { id, price: 50_000 }, qty: 2, options: [] });
  const getOrderItems = vi
    .fn()
    .mockReturnValueOnce(throwError(() => noAnswer))
    .mockReturnValueOnce(of([{ ...line(8), product: null }]))
    .mockReturnValue(of([line(8)]));
  const warningMiddleToast = vi.fn();
  TestBed.configureTestingModule({
    providers: [
      provideRouter([{ path: '**', children: [] }]),
      provideTextsIn('en'),
      { provide: KeyValueStore, useClass: MemoryStore },
      { provide: OrderService, useValue: { getOrderItems } },
      { provide: ToastService, useValue: { warningMiddleToast } },
    ],
  });
  const carts = TestBed.inject(CartService);
  await carts.addForShop(line(1), 7);
  const dishes = async () => (await carts.getCartItems()).map(({ product }) => product?.id);

  await expect(TestBed.inject(OrderAgain).reOrder({ id: 5, shop_id: 9 })).rejects.toBe(noAnswer);
  expect(await dishes()).toEqual([1]);
  await TestBed.inject(OrderAgain).reOrder({ id: 5, shop_id: 9 });
  expect(await dishes()).toEqual([1]);
  expect(warningMiddleToast).toHaveBeenCalledOnce();
  await TestBed.inject(OrderAgain).reOrder({ id: 5, shop_id: 9 });
  expect(await dishes()).toEqual([8]);
});
