import { HttpRequest, provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { Observable } from 'rxjs';

import { KeyValueStore, MemoryStore } from '@/platform/key-value-store';

import { provideTextsIn } from '../../../testing/texts';
import { environment } from '../environment';
import { UserService } from '../user/user-service';
import { DeliveryOrderService } from './delivery-order-service';
import { OrderService } from './order-service';
import { QuestionService } from './question-service';

describe('the services of orders', () => {
  let orders: OrderService;
  let questions: QuestionService;

  beforeEach(() => {
    TestBed.configureTestingModule({
      providers: [
        provideHttpClient(),
        provideHttpClientTesting(),
        provideTextsIn('en'),
        { provide: KeyValueStore, useClass: MemoryStore },
      ],
    });
    orders = TestBed.inject(OrderService);
    questions = TestBed.inject(QuestionService);
  });

  it('remember their lists for each user of the device', async () => {
    const jobs = TestBed.inject(DeliveryOrderService);
    const signIn = (id: number) => TestBed.inject(UserService).saveCurrentUser({ id });
    const remembered = () =>
      Promise.all([
        orders.getUserProcessOrdersCache(),
        questions.getUserProcessQuestionsCache(),
        jobs.getAgencyDeliveryOrdersCache(),
      ]);

    expect(await orders.setUserProcessOrdersCache([{ id: 1 }])).toBe(false);
    expect(await remembered()).toEqual([null, null, null]);

    await signIn(1);
    await orders.setUserProcessOrdersCache([{ id: 1 }]);
    await questions.setUserProcessQuestionsCache([{ id: 2 }]);
    await jobs.setAgencyDeliveryOrdersCache([{ id: 3 }]);
    await signIn(2);
    expect(await remembered()).toEqual([null, null, null]);
    await orders.setUserProcessOrdersCache([{ id: 4 }]);
    await signIn(1);
    expect(await remembered()).toEqual([[{ id: 1 }], [{ id: 2 }], [{ id: 3 }]]);

    await orders.clear();
    expect(await remembered()).toEqual([null, null, null]);
    await signIn(2);
    expect(await remembered()).toEqual([null, null, null]);
  });

  it.each<[string, () => Observable<unknown>, string, string]>([
    [
      'withdraw a delivery',
      () => orders.updateDelivery({ id: 5 }, { agency_id: '', worker_id: '', delivery_type: 'shop' }),
      'PUT /orders/5/delivery',
      'agency_id=&worker_id=&delivery_type=shop',
    ],
    ['tell of an arrival', () => orders.updateArrivedCount({ id: 5 }), 'PUT /orders/5/arrived-count', ''],
  ])('%s with a form', (_, operation, address, body) => {
    const request = sent(operation());
    expect(`${request.method} ${request.url}`).toBe(address.replace(' ', ` ${environment.apiUrl}`));
    expect(request.serializeBody()).toBe(body);
    expect(request.detectContentTypeHeader()).toContain('application/x-www-form-urlencoded');
  });

  it('remind by text message unless told otherwise', () => {
    expect(sent(orders.sendRetryNotification({ id: 5 }, {})).url).toMatch(/\/send-retry-notification\/sms$/);
    expect(sent(orders.sendRetryNotification({ id: 5 }, {}, 'fcm')).url).toMatch(/\/fcm$/);
  });

  it('keep a key that has no name in the table', () => {
    const table = { cash: '현금', card: '' };
    expect(['cash', 'card', 'coin'].map((key) => orders.trans(table, key))).toEqual(['현금', 'card', 'coin']);
  });

  it.each([
    [2, 1, '문의를 종료하겠습니다'],
    [2, '9', '문의를 종료하겠습니다'],
    [2, 3, ''],
    [1, 1, ''],
    [0, 9, ''],
  ])('say of an inquiry in status %i to user %s: "%s"', (status, id, text) => {
    const question = { id: 1, status, user_id: 1, shop: { user_id: 9 } };
    expect(questions.getStatusMessage(question as never, { id })).toBe(text);
  });

  function sent(operation: Observable<unknown>): HttpRequest<unknown> {
    operation.subscribe();
    return TestBed.inject(HttpTestingController).expectOne(() => true).request;
  }
});
