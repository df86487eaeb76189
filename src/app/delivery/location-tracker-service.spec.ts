import { TestBed } from '@angular/core/testing';
import { Subject } from 'rxjs';

import { environment } from '@/core/environment';
import { LoginEventService } from '@/core/events/login-event-service';
import { ToastService } from '@/core/feedback/toast-service';
import { UserService } from '@/core/user/user-service';
import { BackgroundLocationOptions } from '@/platform/background-location';
import { DevicePosition, Position } from '@/platform/position';
import { RealtimeDatabase } from '@/realtime/realtime-database';

import { connectPlugin } from '../../testing/connect-plugin';
import { provideShell } from '../../testing/fake-shell';
import { openLine } from '../../testing/line';
import { LiveCity, openLiveCity, soon } from '../../testing/live-city';
import { LocationTrackerService } from './location-tracker-service';

const hung = 5;

describe('telling where a deliverer is', () => {
  let city: LiveCity;
  let line: Awaited<ReturnType<typeof openLine>>;
  let options!: BackgroundLocationOptions;
  const plugin = {
    configure: vi.fn((given: BackgroundLocationOptions) => void (options = given)),
    start: vi.fn(),
    stop: vi.fn(),
  };

  beforeAll(async () => {
    city = await openLiveCity();
    line = await openLine(city.origin);
    environment.firebase.databaseURL = `${line.origin}?ns=tovelo`;
  });
  afterAll(async () => {
    await city.close();
    line.close();
  });

  beforeEach(() => {
    vi.clearAllMocks();
    connectPlugin('BackgroundLocation', plugin);
  });

  /** His position, as his shop, his agency and his own records have it. */
  const heard = () =>
    ['shop_workers/1/5', 'agency_workers/1/5', 'worker_shops/5/1', 'workers_location/5'].map((path) =>
      ['lat', 'lng'].map((side) => city.tree.get(`delivery/${path}/${side}`)),
    );
  const everywhere = (lat: number) => [1, 2, 3, 4].map(() => [lat, 108.2]);

  it('a browser’s page goes on after a lost line and a restart, and ends with the logout', async () => {
    const watched = new Set<(position: DevicePosition) => void>();
    const ride = (latitude: number) => watched.forEach((next) => next({ coords: { latitude, longitude: 108.2 } }));
    const watch = (next: (position: DevicePosition) => void) => {
      watched.add(next);
      return () => void watched.delete(next);
    };
    const phone = [{ provide: Position, useValue: { watch } }];
    const another = city.city.shops.get(2)!;
    city.city.shops.change(another, { workers: [{ user_id: hung, is_approve: true }] });
    const store = await city.startPhone(phone);
    await city.signIn('worker');
    await TestBed.inject(UserService).saveIsLocationWatch(true);
    const tracker = TestBed.inject(LocationTrackerService);
    // The backend stumbles, which says nothing to somebody on the road.
    const networkToast = vi.spyOn(TestBed.inject(ToastService), 'networkToast').mockResolvedValue(undefined as never);
    await fetch(`${city.origin}/sandbox/scene/status-500`, { method: 'POST' });
    await Promise.all([tracker.startTracking(), tracker.startTracking()]);
    await soon(() => expect(watched.size).toBe(1));
    expect(networkToast).not.toHaveBeenCalled();
    ride(16.01);
    await soon(() => expect(heard()).toEqual(everywhere(16.01)));
    // 0 stands for an unknown position, which is not reported.
    ride(0);
    await new Promise((resolve) => setTimeout(resolve, 200));
    expect(heard()).toEqual(everywhere(16.01));

    line.cut();
    for (const lat of [16.02, 16.03, 16.04]) ride(lat);
    line.mend();
    await soon(() => expect(heard()).toEqual(everywhere(16.04)));

    watched.clear();
    await city.startPhone(phone, store);
    expect(await TestBed.inject(UserService).getIsLocationWatch()).toBe(true);
    await TestBed.inject(LocationTrackerService).startTracking();
    await soon(() => expect(watched.size).toBe(1));
    await city.signIn('worker');
    ride(16.05);
    await soon(() => expect(heard()).toEqual(everywhere(16.05)));
    expect(city.tree.get('delivery/shop_workers/2/5/lat')).toBe(16.05);

    // One of them lets him go; the database then refuses the whole report.
    city.city.shops.change(another, { workers: [] });
    await soon(() => {
      ride(16.06);
      expect(heard()).toEqual(everywhere(16.06));
    });

    // Another window ends the shift, and begins the next.
    await TestBed.inject(UserService).saveIsLocationWatch(false);
    ride(16.07);
    await new Promise((resolve) => setTimeout(resolve, 200));
    expect(heard()).toEqual(everywhere(16.06));
    await TestBed.inject(UserService).saveIsLocationWatch(true);
    ride(16.08);
    await soon(() => expect(heard()).toEqual(everywhere(16.08)));

    await TestBed.inject(LoginEventService).publishLogoutBefore((await TestBed.inject(UserService).getCurrentUser())!);
    await soon(() => expect(watched.size).toBe(0));
    expect(await TestBed.inject(UserService).getIsLocationWatch()).toBe(false);
  });

  it('the shell gets each new token', async () => {
    /** Reports as the shell does, with the options that it was given last. */
    const report = async (lat: number) => {
      const template = JSON.stringify(options.postTemplate);
      const body = template.replace('"@latitude"', String(lat)).replace('"@longitude"', '108.2');
      return (await fetch(options.url, { method: options.method, body })).status;
    };
    const resume = new Subject<void>();
    await city.startPhone([provideShell('android', resume)]);
    await city.signIn('worker');
    await TestBed.inject(LocationTrackerService).startTracking();
    await soon(() => expect(plugin.start).toHaveBeenCalledTimes(1));
    expect(options.postTemplate).toMatchObject({ id: hung, shop_ids: '1', agency_ids: '1' });
    expect(await report(16.06)).toBe(200);
    await soon(() => expect(heard()).toEqual(everywhere(16.06)));

    for (const renew of [() => TestBed.inject(RealtimeDatabase).renewToken(), () => Promise.resolve(resume.next())]) {
      // Two tokens from the same second are equal.
      await new Promise((resolve) => setTimeout(resolve, 1100));
      const before = options.url;
      await renew();
      await soon(() => expect(options.url).not.toBe(before));
    }
    expect(await report(16.07)).toBe(200);
    await soon(() => expect(heard()).toEqual(everywhere(16.07)));
    expect(plugin.start).toHaveBeenCalledTimes(1);
    await TestBed.inject(LocationTrackerService).stopTracking();
    expect(plugin.stop).toHaveBeenCalled();
  });

  it("stops when the user has signed out meanwhile, and doesn't report whoever signs in next", async () => {
    await city.startPhone([provideShell('android')]);
    const users = TestBed.inject(UserService);
    await users.saveIsLocationWatch(true);
    await TestBed.inject(LocationTrackerService).startTracking();
    expect(plugin.stop).toHaveBeenCalled();
    expect(await users.getIsLocationWatch()).toBe(false);

    // Somebody else signs in while his businesses are still being loaded.
    await city.signIn('worker');
    line.cut();
    await users.saveIsLocationWatch(true);
    await TestBed.inject(LocationTrackerService).startTracking();
    await users.saveCurrentUser({ ...(await users.getCurrentUser())!, id: 2 });
    line.mend();
    await soon(async () => expect(await users.getIsLocationWatch()).toBe(false));
    expect(plugin.configure).not.toHaveBeenCalled();
  });

  it('goes on after a sign-out that failed', async () => {
    await city.startPhone([provideShell('android')]);
    await city.signIn('worker');
    const [users, events] = [TestBed.inject(UserService), TestBed.inject(LoginEventService)];
    await users.saveIsLocationWatch(true);
    await TestBed.inject(LocationTrackerService).startTracking();
    await soon(() => expect(plugin.start).toHaveBeenCalledTimes(1));
    const user = (await users.getCurrentUser())!;
    await events.publishLogoutBefore(user);
    await soon(async () => expect(await users.getIsLocationWatch()).toBe(false));
    events.publishLogoutFailed(user);
    await soon(() => expect(plugin.start).toHaveBeenCalledTimes(2));
    expect(await users.getIsLocationWatch()).toBe(true);
  });

  it.each([
    { shop_ids: '1', agency_ids: '' },
    { shop_ids: '', agency_ids: '1' },
  ])('%j is all that he rides for, and the backend leaves out the rest', async (businesses) => {
    const workers = [{ user_id: hung, is_approve: true }];
    city.city.shops.change(city.city.shops.get(1)!, { workers: businesses.shop_ids ? workers : [] });
    city.city.agencies.change(city.city.agencies.get(1)!, { workers: businesses.agency_ids ? workers : [] });
    await fetch(`${city.origin}/sandbox/scene/sparse`, { method: 'POST' });
    await city.startPhone([provideShell('android')]);
    await city.signIn('worker');
    await TestBed.inject(LocationTrackerService).startTracking();
    await soon(() => expect(plugin.start).toHaveBeenCalledTimes(1));
    expect(options.postTemplate).toMatchObject(businesses);
  });
});
