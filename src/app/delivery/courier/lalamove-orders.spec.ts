import { TestBed } from '@angular/core/testing';
import { ActivatedRoute, convertToParamMap, provideRouter } from '@angular/router';
import { provideIonicAngular } from '@ionic/angular/provide';
import { provideTranslateService } from '@ngx-translate/core';
import { Subject, of, throwError } from 'rxjs';

import { LocationEventService } from '@/core/events/location-event-service';
import { AlertService } from '@/core/feedback/alert-service';
import { LoadingService } from '@/core/feedback/loading-service';
import { ToastService } from '@/core/feedback/toast-service';
import { ModalController } from '@/core/overlays/modal-controller';
import { CourierOrder } from '@/core/records/courier';
import { OrderStatus } from '@/core/records/order-status';
import { KeyValueStore, MemoryStore } from '@/platform/key-value-store';
import { RealtimeDatabase } from '@/realtime/realtime-database';

import { DeliveryAssignment } from '../delivery-assignment';
import { LalamoveApiOrderService } from './lalamove-api-order-service';
import { LalamoveOrders } from './lalamove-orders';

const contact = { stopId: '1', name: 'Mrs Ba', phone: '+842363820000' };
const quote = () => ({
  form: {
    quotationId: 'q1',
    sender: contact,
    recipients: [{ stopId: '2', name: 'Mina', phone: '+84905112201', remarks: 'Ring' }],
    metadata: { order_id: 7 },
  },
  quotation: {
    delivery_price: 16_000,
    currency: 'VND',
    service_type: 'MOTORCYCLE',
    special_requests: ['BAG'],
    expires_timestamp: Date.now() + 60_000,
  },
  special_request_options: [
    { value: 'BAG', label: 'Bag', desc: '', selected: true, disabled: false, is_display: true },
  ],
});
const ride: CourierOrder = {
  id: 9,
  lalamove_status: 'ASSIGNING_DRIVER',
  priority_fee: 10_000,
  stops: [
    { send_lat: '16.05', send_lng: '108.24', address: 'Shop' },
    { lat: 16.06, lng: 108.25, address: 'Door', remarks: 'Ring' },
  ],
};
const place = { lat: 16.07, lng: 108.26, address: '1 Le Loi', address_detail: '2F' };

async function open() {
  const live = new Subject<CourierOrder | null>();
  const status = new Subject<OrderStatus>();
  const changed = of({ progress_lalamove_api_order: ride });
  const backend = {
    createOrderQuotation: vi.fn<(body: object) => unknown>(() => of(quote())),
    addPriorityFee: vi.fn(() => changed),
    update: vi.fn(() => changed),
    store: vi.fn(() => changed),
  };
  // Questions are answered by calling what the alert was given.
  const alert = { confirm: vi.fn(), prompt: vi.fn(), promptRadio: vi.fn(), text: (key: string) => key };
  const toast = { dangerTopToast: vi.fn(), warningMiddleToast: vi.fn() };
  const overlay = () => Promise.resolve({ dismiss: () => Promise.resolve(true) });
  TestBed.configureTestingModule({
    providers: [
      provideIonicAngular(),
      provideRouter([{ path: 'delivery-address/lalamove', children: [] }]),
      provideTranslateService(),
      { provide: ActivatedRoute, useValue: { snapshot: { paramMap: convertToParamMap({ order_id: '7' }) } } },
      { provide: AlertService, useValue: alert },
      { provide: DeliveryAssignment, useValue: { release: (_order: object, goes: () => unknown) => goes() } },
      {
        provide: RealtimeDatabase,
        useValue: { value: (path: string) => (path.endsWith('/status') ? status : live) },
      },
      { provide: KeyValueStore, useClass: MemoryStore },
      { provide: LalamoveApiOrderService, useValue: backend },
      { provide: LoadingService, useValue: { presentCleanLoading: overlay, presentLoading: overlay } },
      { provide: ModalController, useValue: {} },
      { provide: ToastService, useValue: toast },
    ],
  });
  const page = TestBed.createComponent(LalamoveOrders);
  const settled = async () => {
    await page.whenStable();
    await new Promise((resolve) => setTimeout(resolve));
    await page.whenStable();
  };
  await settled();
  const element = page.nativeElement as HTMLElement;
  const tap = async (text: string) => {
    [...element.querySelectorAll('button')].find((button) => button.textContent?.includes(text))!.click();
    await settled();
  };
  const choose = async () => {
    TestBed.inject(LocationEventService).publishAddressLalamoveSelected(place);
    await settled();
  };
  const show = async (now: CourierOrder | null) => {
    live.next(now);
    await settled();
  };
  return { alert, backend, choose, element, settled, show, status, tap, toast };
}

const asked = (backend: { createOrderQuotation: ReturnType<typeof vi.fn> }) =>
  backend.createOrderQuotation.mock.lastCall![0] as Record<string, unknown>;

describe('the courier of an order', () => {
  it('asks for a price once at first, and again when a ride has ended', async () => {
    const { backend, element, show } = await open();
    await show(null);
    expect(backend.createOrderQuotation).toHaveBeenCalledTimes(1);
    await show(ride);
    expect(element.querySelector('app-ride-view')).toBeTruthy();
    await show(null);
    // Where its driver is may still arrive.
    await show({ driver: {} });
    expect(element.querySelector('app-ride-view')).toBeNull();
    expect(element.querySelector('footer')?.textContent).toContain('주문하기');
    expect(backend.createOrderQuotation).toHaveBeenCalledTimes(2);
  });

  it('tells a refusal without running what stands in it, and leaves it with the next price', async () => {
    const { backend, choose, element, settled, tap } = await open();
    const error_message = { message: '<b>Too far</b><img src="x" onerror="alert(1)">' };
    backend.createOrderQuotation.mockReturnValueOnce(of({ error_id: 'FAR', error_message }));
    await choose();
    expect(element.querySelector('[role=alert]')?.textContent).toContain('Too far');
    expect(element.querySelector('[onerror], form, footer')).toBeNull();
    await tap('목적지변경');
    await choose();
    await settled();
    expect(asked(backend)).toMatchObject({ change_order_ship: place, service_type: 'MOTORCYCLE' });
    expect(element.querySelector('[role=alert]')).toBeNull();
    expect(element.querySelector('form')).toBeTruthy();
  });

  it('is sent where its shop has chosen, though the phone has ended the page since', async () => {
    const { backend, choose, settled } = await open();
    await choose();
    TestBed.createComponent(LalamoveOrders);
    await settled();
    expect(backend.createOrderQuotation).toHaveBeenCalledTimes(3);
    expect(asked(backend)).toMatchObject({ change_order_ship: place });
  });

  it('keeps the price and its wishes together when a new one fails', async () => {
    const { alert, backend, element, settled, tap, toast } = await open();
    backend.createOrderQuotation.mockReturnValueOnce(throwError(() => new Error('line')));
    await tap('Bag');
    alert.confirm.mock.lastCall![1]();
    await settled();
    expect(toast.dangerTopToast).toHaveBeenCalledOnce();
    expect(asked(backend)['special_requests']).toEqual([]);
    expect(element.querySelector('.requests .chip')?.getAttribute('aria-pressed')).toBe('true');
    await tap('주문하기|기사');
    alert.confirm.mock.lastCall![1]();
    expect(backend.store).toHaveBeenCalledWith(expect.objectContaining({ special_requests: ['BAG'] }));
  });

  it('asks for one wish alone when the backend leaves out that the others are not chosen', async () => {
    const { alert, backend, choose, element, tap } = await open();
    const special_request_options = ['BAG', 'RETURN'].map((value) => ({ value, label: value, is_display: true }));
    backend.createOrderQuotation.mockReturnValueOnce(of({ ...quote(), special_request_options }));
    await choose();
    const chips = [...element.querySelectorAll('.requests .chip')];
    expect(chips.map((chip) => chip.getAttribute('aria-pressed'))).toEqual(['false', 'false']);
    await tap('BAG');
    alert.confirm.mock.lastCall![1]();
    expect(asked(backend)['special_requests']).toEqual(['BAG']);
  });

  it('calls nobody for an order that ends while the question is open', async () => {
    const { alert, backend, element, settled, status, tap } = await open();
    status.next(2);
    await tap('주문하기|기사');
    backend.createOrderQuotation.mockReturnValueOnce(of({ error_id: 'ENDED', error_message: 'This order has ended' }));
    status.next(0);
    await settled();
    alert.confirm.mock.lastCall![1]();
    expect(backend.store).not.toHaveBeenCalled();
    expect(element.querySelector('[role=alert]')?.textContent).toContain('This order has ended');
    expect(element.querySelector('[role=alert] button')).toBeNull();
  });

  it('accepts only a higher priority fee', async () => {
    const { alert, backend, show, tap, toast } = await open();
    await show(ride);
    await tap('금액추가');
    const answer = alert.prompt.mock.lastCall![1] as (values: { name1: string }) => boolean;
    const more = '기존 추가 금액보다 큰 금액을 입력하셔야 합니다';
    for (const [name1, told] of [
      ['', '금액을 입력해주세요'],
      ['many', '금액을 입력해주세요'],
      ['10000', more],
    ]) {
      expect(answer({ name1 })).toBe(false);
      expect(toast.warningMiddleToast).toHaveBeenLastCalledWith(told);
    }
    expect(answer({ name1: '15000' })).toBe(true);
    expect(backend.addPriorityFee).toHaveBeenCalledExactlyOnceWith(9, {
      add_priority_fee_form: { priorityFee: '15000' },
    });
  });

  it('can go elsewhere, and with another driver, though its counts and times are text', async () => {
    const { element, show } = await open();
    const driver_assigned_at_timestamp = String(Date.now() - 16 * 60_000);
    const counts = { order_change_count: '0', driver_change_count: '0', driver_assigned_at_timestamp };
    await show({ ...ride, lalamove_status: 'ON_GOING', driver: { id: 1 }, ...counts } as unknown as CourierOrder);
    const off = [...element.querySelectorAll('button:disabled')].map((button) => button.textContent?.trim());
    expect(off).toEqual([expect.stringContaining('금액추가'), expect.stringContaining('주문취소')]);
  });

  it('sends a ride elsewhere with a note for the driver', async () => {
    const { alert, backend, choose, show } = await open();
    await show({ ...ride, stops: [ride.stops![0], { ...ride.stops![1], lat: '16.070', lng: '108.26' }] });
    await choose();
    expect(alert.prompt).not.toHaveBeenCalled();
    await show(ride);
    await choose();
    const answer = alert.prompt.mock.lastCall![1] as (values: { name1: string }) => boolean;
    expect(answer({ name1: ' ' })).toBe(false);
    expect(answer({ name1: 'At the desk' })).toBe(true);
    const moved = { coordinates: { lat: '16.07', lng: '108.26' }, address: '2F, 1 Le Loi', remarks: 'At the desk' };
    expect(backend.update).toHaveBeenCalledExactlyOnceWith(9, {
      stop_forms: [expect.objectContaining({ address: 'Shop' }), expect.objectContaining(moved)],
    });
  });
});
