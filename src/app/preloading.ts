import { inject } from '@angular/core';
import { Route, Routes } from '@angular/router';

import { FirstScreen } from '@/core/device/first-screen';

import { routes } from './app.routes';

/** When one of the app's scripts took longer, in milliseconds, the line is left to the page that somebody waits for. */
const patience = 2000;

/**
 * After the first page the others come in the background, one after the other and in quiet moments. What doesn't come
 * comes with its first visit.
 */
export async function preloadPages(pages = routes): Promise<void> {
  const firstScreen = inject(FirstScreen);
  await firstScreen.shown;
  const load = async (among: Routes): Promise<void> => {
    for (const route of among) {
      await idle();
      await firstScreen.quiet();
      if (isLineSlow()) return;
      await load((await pieceOf(route).catch(breath)) ?? []);
    }
  };
  // Pages for everybody first, then those behind a guard.
  const [open, guarded] = [true, false].map((isOpen) => pages.filter(({ canActivate }) => !canActivate === isOpen));
  await load([...open, ...guarded]);
}

/** A pause after a failure: the line may be dead, and the others would fail as well. */
const breath = () => new Promise<undefined>((resolve) => setTimeout(resolve, 60_000));

async function pieceOf({ children, loadChildren, loadComponent }: Route): Promise<Routes | undefined> {
  if (loadComponent) await loadComponent();
  return children ?? ((await loadChildren?.()) as Routes | undefined);
}

const idle = () =>
  new Promise<void>((resolve) => {
    // What the person does comes first; Safari has no idle callback.
    if ('requestIdleCallback' in window) requestIdleCallback(() => resolve(), { timeout: 10_000 });
    else setTimeout(resolve, 300);
  });

/** Few browsers tell of their line, but all tell how long the app's scripts took. */
function isLineSlow(): boolean {
  const { connection } = navigator as { connection?: { saveData?: boolean } };
  const isSlow = ({ name, duration }: PerformanceEntry) => name.endsWith('.js') && duration > patience;
  return !!connection?.saveData || performance.getEntriesByType('resource').some(isSlow);
}
