import { provideHttpClient, withFetch, withInterceptors } from '@angular/common/http';
import { TestBed } from '@angular/core/testing';
import { provideRouter } from '@angular/router';
import { NavController } from '@ionic/angular/nav-controller';

import { LoadingService } from '@/core/feedback/loading-service';
import { ToastService } from '@/core/feedback/toast-service';
import { errorInterceptor } from '@/core/http/error-interceptor';
import { noAnswer } from '@/core/records/common';

import { provideTextsIn } from '../../../testing/texts';
import { BegunOrder } from '../placing/begun-order';
import { PaymentReturn } from './payment-return';
import { OnePayResultPage, VnptResultPage } from './result-pages';

it.each([OnePayResultPage, VnptResultPage])('a paid order is finished once the backend answers again', async (page) => {
  vi.useFakeTimers();
  const save = vi.fn(() => Promise.resolve(false));
  TestBed.configureTestingModule({
    providers: [provideRouter([]), provideTextsIn('en'), { provide: PaymentReturn, useValue: { save } }],
  });
  TestBed.createComponent<unknown>(page);
  await vi.advanceTimersByTimeAsync(60_000);
  const tries = save.mock.calls.length;
  expect(tries).toBeGreaterThan(1);

  save.mockRejectedValueOnce(new Error('asleep')).mockResolvedValue(true);
  await vi.advanceTimersByTimeAsync(60_000);
  expect(save).toHaveBeenCalledTimes(tries + 2);
  vi.useRealTimers();
});

it.each(['no answer', 'Server Error'])('asks again in silence after “%s”, and covers nothing', async (answer) => {
  vi.useFakeTimers();
  const networkToast = vi.fn(() => Promise.resolve(false));
  const presentLoading = vi.fn(() => Promise.resolve({ dismiss: () => Promise.resolve(true) }));
  const backend = vi.fn(async (address: string) => {
    if (answer === 'no answer') throw new TypeError(address);
    return new Response(`{"message":"${answer}"}`, { status: 500 });
  });
  vi.stubGlobal('fetch', backend);
  TestBed.configureTestingModule({
    providers: [
      provideRouter([]),
      provideTextsIn('en'),
      provideHttpClient(withFetch(), withInterceptors([errorInterceptor])),
      { provide: NavController, useValue: {} },
      { provide: ToastService, useValue: { networkToast } },
      { provide: LoadingService, useValue: { presentLoading } },
    ],
  });
  vi.spyOn(TestBed.inject(BegunOrder), 'find').mockRejectedValue(noAnswer);
  TestBed.createComponent(OnePayResultPage);
  await vi.advanceTimersByTimeAsync(10_000);
  const said = networkToast.mock.calls.length;
  const asked = backend.mock.calls.length;
  await vi.advanceTimersByTimeAsync(60_000);
  vi.useRealTimers();
  vi.unstubAllGlobals();
  expect(backend.mock.calls.length).toBeGreaterThan(asked);
  expect([networkToast.mock.calls.length, presentLoading.mock.calls.length]).toEqual([said, 1]);
  expect(said).toBeGreaterThan(0);
});
