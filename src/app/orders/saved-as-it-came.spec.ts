import { Type, inputBinding } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { ActivatedRoute, convertToParamMap, provideRouter } from '@angular/router';
import { provideIonicAngular } from '@ionic/angular/provide';
import { provideTranslateService } from '@ngx-translate/core';
import { of } from 'rxjs';

import { AlertService } from '@/core/feedback/alert-service';
import { ToastService } from '@/core/feedback/toast-service';
import { Order } from '@/core/records/order';
import { OrderService } from '@/core/transactions/order-service';
import { Auth } from '@/core/user/auth';
import { KeyValueStore, MemoryStore } from '@/platform/key-value-store';
import { OrderRealtimeService } from '@/realtime/order-realtime-service';

import { OwnerOrderItem } from './cards/owner-order-item';
import { ShopOrderPage } from './pages/shop-order-page';

/** All that a backend says which leaves out what is empty. */
const order: Order = { id: 7, status: 4, type: 'packing', created_at: '2026-01-02 10:00:00' };
const inputs = [inputBinding('order', () => order)];

it.each<[string, Type<unknown>, typeof inputs, button: string, sent: Order]>([
  ['closed from its card', OwnerOrderItem, inputs, '주문마감', order],
  ['pointed out to its owner, one step further on', ShopOrderPage, [], '주문지연푸시', { ...order, status: 5 }],
])('an order is sent back as it came when it is %s', async (_, screen, bindings, text, sent) => {
  const bodies: Order[] = [];
  const send = (_: Order, body: Order) => of(bodies.push(body));
  const orders = { getById: () => of({ ...order }), orderFinish: send, sendRetryNotification: send };
  TestBed.configureTestingModule({
    providers: [
      provideIonicAngular(),
      provideRouter([]),
      provideTranslateService(),
      { provide: ActivatedRoute, useValue: { snapshot: { paramMap: convertToParamMap({ order_id: '7' }) } } },
      { provide: AlertService, useValue: { confirm: (_: string, confirmed: () => void) => confirmed() } },
      { provide: Auth, useValue: { isManager: () => Promise.resolve(true) } },
      { provide: KeyValueStore, useClass: MemoryStore },
      { provide: OrderRealtimeService, useValue: { getOrder: () => of({ status: 5 }) } },
      { provide: OrderService, useValue: orders },
      { provide: ToastService, useValue: { successTopToast: () => undefined } },
    ],
  });
  const fixture = TestBed.createComponent(screen, { bindings });
  (fixture.componentInstance as Partial<ShopOrderPage>).ionViewWillEnter?.();
  const buttons = () => [...(fixture.nativeElement as HTMLElement).querySelectorAll('button')];
  const button = () => buttons().find(({ textContent }) => textContent.trim() === text)!;
  await vi.waitFor(() => expect(button()).toBeDefined());
  button().click();
  await vi.waitFor(() => expect(bodies).toStrictEqual([sent]));
});
