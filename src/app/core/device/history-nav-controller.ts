import { Injectable, inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { NavigationEnd, Router } from '@angular/router';
import { NavController } from '@ionic/angular/nav-controller';
import { filter, map } from 'rxjs';

interface Entry {
  index: number;
  key: string;
  sameDocument: boolean;
  url: string | null;
}

interface Navigation extends EventTarget {
  currentEntry: Entry;
  entries(): Entry[];
  traverseTo(key: string, options: { info: string }): Record<'committed' | 'finished', Promise<unknown>>;
}

/** Not in Safari before 26.2, nor in an older Firefox: there, pages are left as Ionic does it. */
export const { navigation } = globalThis as { navigation?: Navigation };

export const ownStep = 'own step';

/** The history entry so many steps away, unless the app would be loaded anew for it. */
export function entryAt(steps: number): Entry | undefined {
  const entry = navigation?.entries()[navigation.currentEntry.index + steps];
  return entry?.sameDocument ? entry : undefined;
}

/** Resolves to whether it got there. `history.go` would also count the entries of embedded films. */
export function stepTo({ key }: Entry): Promise<boolean> {
  const { committed, finished } = navigation!.traverseTo(key, { info: ownStep });
  return Promise.all([committed, finished]).then(
    () => true,
    () => false,
  );
}

/** The latest entry of a page, up to the present one. */
function entryOf(page: string): Entry | undefined {
  const entries = navigation?.entries().slice(0, navigation.currentEntry.index + 1);
  return entries?.findLast(({ sameDocument, url }) => sameDocument && new URL(url!).pathname === page);
}

/**
 * Keeps the pages as the browser's history has them, so that the phone's own "back" leads where people think.
 *
 * Ionic's back arrow opens the page before as a new entry, from which "back" would return to pages already left: here
 * the arrow steps back in the history. And as Angular reports every such step as `replaceUrl`, Ionic would drop a page
 * for it.
 */
@Injectable()
export class HistoryNavController extends NavController {
  private readonly pages = inject(Router);
  /** The history index of the page that is shown. */
  private readonly place = toSignal(
    this.pages.events.pipe(
      filter((event) => event instanceof NavigationEnd),
      map(() => navigation?.currentEntry.index),
    ),
    { initialValue: navigation?.currentEntry.index },
  );

  override navigateBack(...[url, options = {}]: Parameters<NavController['navigateBack']>): Promise<boolean> {
    const entry = options.replaceUrl ? undefined : entryOf(String(url).split(/[?#]/)[0]);
    return entry ? stepTo(entry) : super.navigateBack(url, options);
  }

  /** Ionic calls this for every navigation; the direction comes from the history. */
  override consumeTransition(): ReturnType<NavController['consumeTransition']> {
    const transition = super.consumeTransition();
    const step = this.pages.currentNavigation();
    if (!navigation || step?.trigger !== 'popstate') return transition;
    step.extras.replaceUrl = false;
    const direction = navigation.currentEntry.index > this.place()! ? 'forward' : 'back';
    return { ...transition, direction, animation: direction };
  }
}
