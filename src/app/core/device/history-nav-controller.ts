import { Location } from '@angular/common';
import { Injectable, inject } from '@angular/core';
import { NavigationEnd, NavigationSkipped, NavigationStart, Router, UrlSerializer } from '@angular/router';
import { IonRouterOutlet, Platform } from '@ionic/angular/common';
import { NavController } from '@ionic/angular/nav-controller';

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

/** Safari before 26.2 and older Firefox have no Navigation API: there, pages are left as Ionic does it. */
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

/** The latest entry of a page, up to the one so many steps away. */
function entryOf(page: string, steps = 0): Entry | undefined {
  const entries = navigation?.entries().slice(0, navigation.currentEntry.index + steps + 1);
  return entries?.findLast(({ sameDocument, url }) => sameDocument && new URL(url!).pathname === page);
}

const pathOf = (url: string) => url.split(/[?#]/)[0];

let leftAt = 0;

/** Whether people have left a page after this moment, as `performance.now()` tells it. */
export const isLeftSince = (moment: number): boolean => leftAt > moment;

/**
 * Ionic keeps the pages in stacks of its own, beside the browser's history. Here the two are kept alike, so that the
 * phone's own "back" and a page's arrow lead where people think.
 */
@Injectable()
export class HistoryNavController extends NavController {
  private readonly pages = inject(Router);
  /** The outlet of the page that is shown. */
  private outlet?: IonRouterOutlet;
  /** The history index of the page that is shown. */
  private place = navigation?.currentEntry.index;
  /** The history entry of a page for which Ionic has dropped those before it. */
  private alone?: string;

  constructor() {
    super(inject(Platform), inject(Location), inject(UrlSerializer), inject(Router));
    document.addEventListener('click', (click) => this.followArrow(click), { capture: true });
    this.pages.events.subscribe((event) => {
      if (event instanceof NavigationStart && pathOf(event.url) !== pathOf(this.pages.url)) leftAt = performance.now();
      if (!(event instanceof NavigationEnd || event instanceof NavigationSkipped)) return;
      this.place = navigation?.currentEntry.index;
      // Ionic would keep the direction of a tap that led nowhere, such as one on the present tab, for the next page.
      super.consumeTransition();
    });
  }

  /**
   * Ionic's arrow asks only the outlet around it for a page to go back to. A room's holds nothing but the room, so the
   * arrow would open the default page. Here it asks the outer ones, too, as the phone's button does.
   */
  private followArrow(click: Event): void {
    const arrow = click.target instanceof Element && click.target.closest<HTMLIonBackButtonElement>('ion-back-button');
    if (!arrow) return;
    click.stopPropagation();
    void this.pop().then((isBack) => isBack || this.navigateBack(arrow.defaultHref ?? '/'));
  }

  /** Ionic would open the page before as a new entry, from which "back" returns to the page that was left. */
  override navigateBack(...[url, options = {}]: Parameters<NavController['navigateBack']>): Promise<boolean> {
    const entry = options.replaceUrl ? undefined : entryOf(pathOf(String(url)));
    return entry ? stepTo(entry) : super.navigateBack(url, options);
  }

  /**
   * Ionic calls this before it shows a page. If that still lies beneath others, Ionic takes it and drops them, while
   * the history would lead back through them. Here the history steps back, too.
   */
  override setTopOutlet(outlet: IonRouterOutlet): void {
    super.setTopOutlet(outlet);
    this.outlet = outlet;
    const page = outlet.activatedView!;
    const last = outlet.getLastRouteView(page.stackId);
    if (!last || page.id >= last.id || this.pages.currentNavigation()?.trigger === 'popstate') return;
    const entry = entryOf(location.pathname, -1);
    if (entry?.url === document.URL) void stepTo(entry);
    // With other words to look for, it is the same page to Ionic, but another one to people.
    else if (entry) this.alone = navigation?.currentEntry.key;
  }

  override pop(): Promise<boolean> {
    const before = navigation?.currentEntry.key === this.alone && entryAt(-1);
    return before ? stepTo(before) : super.pop();
  }

  /** Ionic asks this for the direction of each navigation. For a step in the history it can't know that. */
  override consumeTransition(): ReturnType<NavController['consumeTransition']> {
    const transition = super.consumeTransition();
    const step = this.pages.currentNavigation();
    const isStep = step?.trigger === 'popstate' && !!navigation;
    // Where an address is replaced, Ionic drops the last page of each outlet. Angular reports every step in the history
    // as such, and among tabs the last page is another tab.
    if (step && (isStep || this.outlet?.tabsPrefix !== undefined)) step.extras.replaceUrl = false;
    if (!isStep) return transition;
    const direction = navigation!.currentEntry.index > this.place! ? 'forward' : 'back';
    return { ...transition, direction, animation: direction };
  }
}
