import { TestBed } from '@angular/core/testing';
import { Routes } from '@angular/router';

import { FirstScreen } from '@/core/device/first-screen';

import { preloadPages } from './preloading';

/** Three pages, whose code arrives when the test says so, for somebody who may be waiting for another one. */
describe('the pages that come in the background', () => {
  let asked: string[];
  let arrive: () => void;
  let stopWaiting: () => void;
  let quiet: Promise<void>;
  let slowest: number;

  const settled = () => new Promise((resolve) => setTimeout(resolve, 50));
  const page = (path: string) => ({
    path,
    loadComponent: () => {
      asked.push(path);
      return new Promise<never>((resolve) => (arrive = () => resolve(undefined as never)));
    },
  });

  beforeEach(() => {
    asked = [];
    slowest = 300;
    quiet = Promise.resolve();
    vi.stubGlobal('requestIdleCallback', (run: () => void) => setTimeout(run));
    vi.spyOn(performance, 'getEntriesByType').mockImplementation(() => [
      { name: 'http://localhost/main-1.js', duration: slowest } as PerformanceEntry,
      { name: 'http://localhost/pictures/1.webp', duration: 9000 } as PerformanceEntry,
    ]);
    const firstScreen = { shown: Promise.resolve(), quiet: () => quiet };
    TestBed.configureTestingModule({ providers: [{ provide: FirstScreen, useValue: firstScreen }] });
    const pages: Routes = [page('shop'), { path: 'room', loadChildren: () => Promise.resolve([page('dish')]) }];
    TestBed.runInInjectionContext(() => void preloadPages([{ ...page('office'), canActivate: [] }, ...pages]));
  });

  afterEach(() => {
    vi.unstubAllGlobals();
    vi.restoreAllMocks();
  });

  it('come one after the other, those for everybody first, and never while somebody waits for a page', async () => {
    await settled();
    expect(asked).toEqual(['shop']);
    quiet = new Promise((resolve) => (stopWaiting = resolve));
    arrive();
    await settled();
    expect(asked).toEqual(['shop']);
    stopWaiting();
    await settled();
    expect(asked).toEqual(['shop', 'dish']);
    arrive();
    await settled();
    expect(asked).toEqual(['shop', 'dish', 'office']);
  });

  it('stop once a script of the app took seconds to load', async () => {
    await settled();
    slowest = 4000;
    arrive();
    await settled();
    expect(asked).toEqual(['shop']);
  });
});
