import { provideHttpClient, withInterceptors } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { Router, provideRouter } from '@angular/router';
import { Subject } from 'rxjs';

import { environment } from '@/core/environment';
import { ToastService } from '@/core/feedback/toast-service';
import { errorInterceptor } from '@/core/http/error-interceptor';
import { SettingStorage } from '@/core/storage/setting-storage';
import { NativeAudio } from '@/platform/audio';
import { InstalledApp } from '@/platform/installed-app';
import { KeyValueStore, MemoryStore } from '@/platform/key-value-store';
import { Push, PushArrival, PushHandlers } from '@/platform/push';
import { WebPush, WebPushMessage } from '@/platform/web-push';
import { NotificationService } from '@/realtime/notifications/notification-service';

import { provideShell } from '../../../../testing/fake-shell';
import { provideTextsIn } from '../../../../testing/texts';
import { FirebaseMessagingService } from './firebase-messaging-service';
import { PushService } from './push-service';

@Component({ template: '' })
class Page {}

describe('pushes on the device', () => {
  let handlers: PushHandlers;
  let backend: HttpTestingController;
  let service: PushService;
  const play = vi.fn(() => Promise.resolve());
  const notificationToast = vi.fn((..._: unknown[]) => Promise.resolve());
  const networkToast = vi.fn();
  const clear = vi.fn(() => Promise.resolve());
  const badge = vi.fn(() => Promise.resolve(0));

  beforeEach(async () => {
    vi.clearAllMocks();
    vi.spyOn(console, 'warn').mockReturnValue();
    const push: Partial<Push> = { start: async (given) => void (handlers = given), badge, clear };
    TestBed.configureTestingModule({
      providers: [
        provideHttpClient(withInterceptors([errorInterceptor])),
        provideHttpClientTesting(),
        provideRouter([{ path: '**', component: Page }]),
        provideShell('ios'),
        provideTextsIn('en'),
        { provide: KeyValueStore, useClass: MemoryStore },
        { provide: InstalledApp, useValue: { version: async () => '1.2.0' } },
        { provide: NativeAudio, useValue: { play } },
        { provide: Push, useValue: push },
        { provide: ToastService, useValue: { notificationToast, networkToast } },
      ],
    });
    backend = TestBed.inject(HttpTestingController);
    service = TestBed.inject(PushService);
    await service.init();
  });

  const request = (path: string) => vi.waitFor(() => backend.expectOne(environment.apiUrl + path));
  const arrive = (more: Partial<PushArrival>) =>
    handlers.arrived({ title: '#12', message: 'On its way', path: '/chats/a', foreground: true, ...more });

  it('keep the token that the backend took last', async () => {
    const notifications = TestBed.inject(NotificationService);
    handlers.registered('first');
    const accepted = await request('/devices-with-push-token');
    expect(accepted.request.body).toEqual({
      token: 'first',
      platform: 'ios',
      domain: 'app',
      lat: '',
      lng: '',
      address: '',
      app_version: '1.2.0',
      locale: 'ko',
    });
    accepted.flush({});
    await vi.waitFor(async () => expect(await notifications.getCachedPushToken()).toBe('first'));

    vi.useFakeTimers();
    handlers.registered('second');
    (await request('/devices-with-push-token')).flush('<html>', { status: 503, statusText: 'Service Unavailable' });
    await vi.advanceTimersByTimeAsync(1000);
    expect(await notifications.getCachedPushToken()).toBe('first');
    await vi.advanceTimersByTimeAsync(60_000);
    (await request('/devices-with-push-token')).flush({});
    await vi.waitFor(async () => expect(await notifications.getCachedPushToken()).toBe('second'));
    vi.useRealTimers();
  });

  it('sound and show while the app is in front', async () => {
    const settings = TestBed.inject(SettingStorage);
    await settings.saveDisabledForeSound(false);
    arrive({ path: undefined, foreground_sound: 'order' });
    await vi.waitFor(() => expect(notificationToast).toHaveBeenLastCalledWith('#12', 'On its way', undefined, 4000));
    expect(play).toHaveBeenLastCalledWith('foreground_order_ko');

    await settings.saveIsChatSound(true);
    await TestBed.inject(Router).navigateByUrl('/chats/a');
    arrive({});
    const title = '(현재 채팅창) #12';
    await vi.waitFor(() => expect(notificationToast).toHaveBeenLastCalledWith(title, 'On its way', '/chats/a', 10_000));
    expect(play).toHaveBeenLastCalledWith('normal');
  });

  it('that came to a page behind others don’t all show one after the other when somebody comes back to it', async () => {
    const messages = new Subject<WebPushMessage>();
    vi.spyOn(TestBed.inject(WebPush), 'open').mockResolvedValue({ token: new Promise(() => {}), messages });
    void TestBed.inject(FirebaseMessagingService).init();
    await vi.waitFor(() => expect(messages.observed).toBe(true));
    const show = (isHidden: boolean) => {
      vi.spyOn(document, 'hidden', 'get').mockReturnValue(isHidden);
      document.dispatchEvent(new Event('visibilitychange'));
    };
    const push = async (title: string) => {
      messages.next({ notification: { title } });
      await new Promise((resolve) => setTimeout(resolve));
    };
    const shown = () => notificationToast.mock.calls.map(([title]) => title);
    show(true);
    for (const title of ['#1', '#2']) await push(title);
    show(false);
    // Phones stop such a page: it hears the rest only now.
    for (const title of ['#3', '#4']) await push(title);
    await vi.waitFor(() => expect(shown()).toEqual(['#4']));
    vi.spyOn(Date, 'now').mockReturnValue(Date.now() + 2000);
    for (const title of ['#5', '#6']) await push(title);
    await vi.waitFor(() => expect(shown()).toEqual(['#4', '#5', '#6']));
  });

  it('lead to their page when they are tapped', async () => {
    const router = TestBed.inject(Router);
    await router.navigateByUrl('/chats/b');
    arrive({ foreground: false, uri: 'tab=map&id[]=1&id[]=2' });
    await vi.waitFor(() => expect(router.url).toBe('/chats/a?tab=map&id%5B%5D=1&id%5B%5D=2'));
    expect(router.lastSuccessfulNavigation()?.extras.replaceUrl).toBe(true);
    expect(notificationToast).not.toHaveBeenCalled();
  });

  it.each([
    [0, undefined, 0],
    [3, 200, 1],
    [3, 500, 0],
  ])('with %i on the icon and the answer %s clear it %i times', async (count, status, times) => {
    badge.mockResolvedValue(count);
    const cleared = service.clearBadge();
    if (status) (await request('/notifications/clear-badge')).flush({}, { status, statusText: '-' });
    await cleared;
    expect(clear).toHaveBeenCalledTimes(times);
    expect(networkToast).not.toHaveBeenCalled();
  });
});
