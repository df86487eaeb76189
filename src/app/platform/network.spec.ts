import { TestBed } from '@angular/core/testing';
import { Subscription } from 'rxjs';

import { provideShell } from '../../testing/fake-shell';
import { Network } from './network';

describe('the network of a browser', () => {
  let isUp: boolean;
  let seen: boolean[];
  let network: Network;
  let watching: Subscription;

  beforeEach(() => {
    vi.useFakeTimers();
    isUp = true;
    seen = [];
    vi.stubGlobal('fetch', () => (isUp ? Promise.resolve() : Promise.reject(new TypeError('Failed to fetch'))));
    TestBed.configureTestingModule({ providers: [provideShell('browser')] });
    network = TestBed.inject(Network);
    watching = network.status.subscribe((connected) => seen.push(connected));
  });
  afterEach(() => {
    watching.unsubscribe();
    vi.useRealTimers();
    vi.unstubAllGlobals();
  });

  const wait = (ms = 0) => vi.advanceTimersByTimeAsync(ms);

  it('is lost when a request goes unanswered and nothing else answers either, until something does', async () => {
    isUp = false;
    network.doubt();
    network.doubt();
    await wait(12_000);
    expect(seen).toEqual([false]);
    isUp = true;
    await wait(5000);
    expect(seen).toEqual([false, true]);
  });

  it('is found again within a second when it was gone for less', async () => {
    isUp = false;
    network.doubt();
    await wait(300);
    isUp = true;
    await wait(700);
    expect(seen).toEqual([false, true]);
  });

  it("isn't lost because the browser believes so", async () => {
    window.dispatchEvent(new Event('offline'));
    await wait();
    expect(seen).toEqual([true]);
    isUp = false;
    window.dispatchEvent(new Event('offline'));
    await wait();
    expect(seen).toEqual([true, false]);
  });
});
