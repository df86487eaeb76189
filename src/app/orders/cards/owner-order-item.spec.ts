import { TestBed } from '@angular/core/testing';
import { provideRouter } from '@angular/router';
import { provideIonicAngular } from '@ionic/angular/provide';
import { provideTranslateService } from '@ngx-translate/core';
import { of } from 'rxjs';

import { AlertService } from '@/core/feedback/alert-service';
import { Order } from '@/core/records/order';
import { OrderStatus } from '@/core/records/order-status';
import { OrderService } from '@/core/transactions/order-service';
import { ConnectService } from '@/realtime/connect-service';
import { KeyValueStore, MemoryStore } from '@/platform/key-value-store';

import { OrderMove } from '../order-move';
import { LiveOrder } from './live-order';
import { OwnerOrderItem } from './owner-order-item';

const copy = (status: OrderStatus, last_message: string, no_seen_count: number): LiveOrder => ({
  id: 7,
  type: 'delivery',
  status,
  timestamp: Date.now(),
  chatActivity: { last_message, no_seen_count, last_updated_at: 1 },
});

it.each<[string, LiveOrder | undefined, next: string, said?: string, held?: LiveOrder]>([
  ['only from the answer', undefined, '3', 'New order1'],
  ['from the live list, with its message', copy(2, 'Confirmed', 0), '3', 'Confirmed'],
  ['after others have gone further', copy(3, 'Cooking', 1), '4', 'Cooking1'],
  ['from the backend, where no live list tells that others have', undefined, '4', undefined, copy(3, '', 0)],
])('the card of a new order hears of its next step %s', async (_, live, next, said, held) => {
  let answer = (_?: Partial<Order>) => {};
  const move = vi.fn(() => new Promise((resolve) => (answer = resolve)));
  TestBed.configureTestingModule({
    providers: [
      provideIonicAngular(),
      provideRouter([]),
      provideTranslateService(),
      { provide: KeyValueStore, useClass: MemoryStore },
      { provide: AlertService, useValue: { confirm: (_: string, confirmed: () => void) => confirmed() } },
      { provide: ConnectService, useValue: { disconnectRealtime: () => false } },
      { provide: OrderMove, useValue: { move } },
      { provide: OrderService, useValue: { getById: () => of(held) } },
    ],
  });
  const fixture = TestBed.createComponent(OwnerOrderItem);
  fixture.componentRef.setInput('order', copy(1, 'New order', 1));
  fixture.componentRef.setInput('isLinkDetail', !!held);
  await fixture.whenStable();
  const textOf = (part: string) => (fixture.nativeElement as HTMLElement).querySelector(part)?.textContent.trim();
  (fixture.nativeElement as HTMLElement).querySelector<HTMLElement>('.main')!.click();
  await vi.waitFor(() => expect(move).toHaveBeenCalled());
  if (live) fixture.componentRef.setInput('order', live);
  await fixture.whenStable();
  answer(held ? undefined : { status: 2 });
  await new Promise((resolve) => setTimeout(resolve));
  await fixture.whenStable();
  expect([textOf('.main'), textOf('app-chat-line')]).toEqual([next, said]);
});
