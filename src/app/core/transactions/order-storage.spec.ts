import { TestBed } from '@angular/core/testing';

import { KeyValueStore, MemoryStore } from '@/platform/key-value-store';

import { OrderStorage } from './order-storage';

describe('what the device remembers of orders', () => {
  let orders: OrderStorage;

  beforeEach(() => {
    TestBed.configureTestingModule({ providers: [{ provide: KeyValueStore, useClass: MemoryStore }] });
    orders = TestBed.inject(OrderStorage);
  });

  it('keeps the fold of each card, also of two folded at once', async () => {
    expect(await orders.getOrderFolded(1)).toBe(false);
    await Promise.all([
      orders.setOrderFolded(1, true),
      orders.setOrderFolded(2, true),
      orders.setOrderFolded(1, false),
    ]);
    expect(await Promise.all([1, 2, 3].map((id) => orders.getOrderFolded(id)))).toEqual([false, true, undefined]);
  });
});
