import { TestBed } from '@angular/core/testing';
import { provideRouter } from '@angular/router';

import { provideTextsIn } from '../../../testing/texts';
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

  save.mockResolvedValue(true);
  await vi.advanceTimersByTimeAsync(60_000);
  expect(save).toHaveBeenCalledTimes(tries + 1);
  vi.useRealTimers();
});
