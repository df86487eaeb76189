import { TestBed } from '@angular/core/testing';
import { Router } from '@angular/router';
import { ToastController } from '@ionic/angular/toast-controller';

import { provideTextsIn } from '../../../testing/texts';
import { ToastService } from './toast-service';

describe('toasts', () => {
  let seen: string[];
  const create = vi.fn((options: { header?: string }) =>
    Promise.resolve({
      ...options,
      present: async () => void seen.push(`${options.header}`),
      dismiss: async () => void seen.push(`not ${options.header}`),
      onDidDismiss: () => new Promise(() => {}),
    }),
  );
  const router = { url: '/shops/1', navigate: vi.fn() };
  let toasts: ToastService;

  beforeEach(() => {
    vi.clearAllMocks();
    seen = [];
    vi.useFakeTimers();
    TestBed.configureTestingModule({
      providers: [
        provideTextsIn('en'),
        { provide: ToastController, useValue: { create } },
        { provide: Router, useValue: router },
      ],
    });
    toasts = TestBed.inject(ToastService);
  });

  afterEach(() => vi.useRealTimers());

  it('shows nothing without a text, even when a second one is given', async () => {
    expect(await toasts.warningMiddleToast('', 'more')).toBe(false);
    expect(create).not.toHaveBeenCalled();
  });

  it('translates keys and leaves the words of the backend', async () => {
    expect(await toasts.dangerTopToast('결제대기')).toMatchObject({ message: 'Payment pending', position: 'top' });
    expect(await toasts.warningMiddleToast('Shop closed.', '취소')).toMatchObject({
      header: 'Shop closed.',
      message: 'Canceled',
    });
  });

  it.each([
    ['/shops/1', '/chats/7', 'a=1&b[]=2', [['/chats/7'], { queryParams: { a: '1', 'b[]': ['2'] }, replaceUrl: false }]],
    ['/chats/5', '/chats/7', undefined, [['/chats/7'], { queryParams: {}, replaceUrl: true }]],
    ['/chats/5', '', undefined, undefined],
  ])('leads from %s to "%s" when a notification is followed', async (url, path, query, navigation) => {
    router.url = url;
    const toast = (await toasts.notificationToast('Minh', 'Hello', path, 4000, query)) as unknown as {
      buttons: { text: string; handler?: () => void }[];
    };
    toast.buttons.find(({ text }) => text === 'Open')?.handler?.();
    await vi.advanceTimersByTimeAsync(500);
    expect(router.navigate.mock.calls[0]).toEqual(navigation);
  });

  it('shows pushes that come at once one after the other', async () => {
    const both = Promise.all(['First', 'Second'].map((title) => toasts.notificationToast(title, 'Hello')));
    await vi.advanceTimersByTimeAsync(2000);
    expect(seen).toEqual(['First']);
    await vi.advanceTimersByTimeAsync(1000);
    await both;
    expect(seen).toEqual(['First', 'not First', 'Second']);
  });
});
