import { TestBed } from '@angular/core/testing';
import { provideIonicAngular } from '@ionic/angular/provide';
import { EMPTY, Observable, of, throwError } from 'rxjs';

import { ToastService } from '@/core/feedback/toast-service';
import { noAnswer } from '@/core/records/common';
import { Auth } from '@/core/user/auth';
import { UserService } from '@/core/user/user-service';
import { GeolocationService } from '@/location/geolocation-service';
import { OrderSyncService } from '@/realtime/order-sync-service';
import { WorkerRealtimeService } from '@/realtime/worker-realtime-service';

import { provideTextsIn } from '../../testing/texts';
import { LocationTrackerService } from './location-tracker-service';
import { WorkerHomePage } from './worker-home-page';

const position = { coords: { latitude: 16.05, longitude: 108.24 } };

it.each<[string, () => Promise<unknown>, object, Observable<object>?]>([
  ['', () => Promise.resolve(position), { lat: 16.05, lng: 108.24 }],
  [', also without a position', () => Promise.reject(new Error('refused')), {}],
  [', also while nobody answers the browser’s question', () => new Promise(() => {}), {}],
  [', also when each answer is lost', () => Promise.reject(new Error('refused')), {}, throwError(() => noAnswer)],
])('a deliverer off duty for one shop is seen by the others until the last%s', async (_, find, place, answer) => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'], shouldAdvanceTime: true });
  const tracker = { startTracking: vi.fn(() => Promise.resolve()), stopTracking: vi.fn(() => Promise.resolve()) };
  const ready = new Set([1, 2]);
  // Some backends leave out what is false.
  const worker = (id: number) => ({ is_ready: ready.has(id) || undefined, is_approve: true });
  const shop = (id: number) => ({ id, name: `Shop ${id}`, worker: worker(id) });
  const users = {
    getCurrentUser: () => Promise.resolve({ id: 5 }),
    getIsLocationWatch: () => Promise.resolve(true),
    saveIsLocationWatch: vi.fn(() => Promise.resolve()),
    getMyDeliveryBusiness: () => of({ contract_shops: [shop(1), shop(2)], contract_agencies: [] }),
    toggleDeliveryBusinessReady: vi.fn((_kind: string, id: number) => {
      ready.delete(id);
      return answer ?? of({});
    }),
  };
  TestBed.configureTestingModule({
    providers: [
      provideIonicAngular(),
      provideTextsIn('en'),
      { provide: Auth, useValue: { isWorker: () => Promise.resolve(true) } },
      { provide: GeolocationService, useValue: { getUserPosition: find } },
      { provide: LocationTrackerService, useValue: tracker },
      { provide: OrderSyncService, useValue: { workerOrders: () => [] } },
      { provide: ToastService, useValue: {} },
      { provide: UserService, useValue: users },
      {
        provide: WorkerRealtimeService,
        useValue: { getWorkerShops: () => EMPTY, getWorkerAgencies: () => EMPTY, getWorkerLocation: () => EMPTY },
      },
    ],
  });
  const fixture = TestBed.createComponent(WorkerHomePage);
  const toggles = () => [...(fixture.nativeElement as HTMLElement).querySelectorAll('li ion-toggle')];
  await vi.waitFor(() => expect(toggles()).toHaveLength(2));
  const leave = async (toggle: Element) => {
    toggle.dispatchEvent(new CustomEvent('ionChange', { detail: { checked: false } }));
    await fixture.whenStable();
  };

  expect(toggles()[0]).toHaveProperty('disabled', false);
  await leave(toggles()[0]);
  await vi.waitFor(() => expect(users.saveIsLocationWatch).toHaveBeenLastCalledWith(true));
  expect(users.toggleDeliveryBusinessReady).toHaveBeenCalledWith('shop', 1, {
    is_ready: '0',
    order_count: 0,
    ...place,
  });
  expect(tracker.stopTracking).not.toHaveBeenCalled();
  await leave(toggles()[1]);
  await vi.waitFor(() => expect(tracker.stopTracking).toHaveBeenCalled());
  expect(users.saveIsLocationWatch).toHaveBeenLastCalledWith(false);

  await vi.advanceTimersByTimeAsync(15_000);
  await fixture.whenStable();
  expect(!!(fixture.nativeElement as HTMLElement).querySelector('.lost button')).toBe(!('lat' in place));
  vi.useRealTimers();
});
