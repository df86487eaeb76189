import { DOCUMENT, ErrorHandler, Injectable, Injector, computed, inject, signal } from '@angular/core';
import {
  Event,
  NavigationCancel,
  NavigationEnd,
  NavigationError,
  NavigationSkipped,
  NavigationStart,
  Router,
} from '@angular/router';

import { AppUpdates } from '@/platform/app-updates';

import { pause } from '../pause';
import { overlayKinds } from './back-closes-overlays';
import { UnsavedWork } from './unsaved-work';

/** How browsers say that a part of the app didn't arrive, or that something else came in its place. */
const signs = /dynamically imported module|importing a module script failed|valid JavaScript MIME type/i;

export const isMissingCode = (error: unknown): boolean => signs.test((error as Error | undefined)?.message ?? '');

const hasEnded = (event: Event) =>
  [NavigationEnd, NavigationCancel, NavigationSkipped].some((end) => event instanceof end);

const askAgain = 5000;
/** How long to look for a newer version before asking for a reload. */
const patience = 5000;

/**
 * Code that loads on first use may fail to arrive: a release has replaced it, or the line is dead. Then this loads a
 * newer version, or asks for a reload, so that no tap ends in silence.
 */
@Injectable({ providedIn: 'root' })
export class MissingCode {
  private readonly document = inject(DOCUMENT);
  private readonly injector = inject(Injector);
  private readonly unsaved = inject(UnsavedWork);
  /** The address that the last tap leads to, until its page is there. */
  private wanted?: string;
  private taps = 0;
  private readonly isTapLost = signal(false);
  /** How many parts of the app are being loaded again in the background. */
  private readonly lacking = signal(0);
  /** The running search for a newer version: true when the app is about to reload. */
  private newer?: Promise<boolean>;

  /** The person is asked to load the page again. */
  readonly isMissing = computed(() => this.isTapLost() || this.lacking() > 0);

  /** Notes each navigation, to know what the last tap was for. */
  follow(): void {
    this.injector.get(Router).events.subscribe((event) => {
      if (event instanceof NavigationStart) this.want(event.url);
      else if (event instanceof NavigationError ? !isMissingCode(event.error) : hasEnded(event)) this.want();
    });
    // If the tap wanted no page, it wanted what opens now. Alerts don't count: they may open by themselves.
    for (const kind of overlayKinds.filter((one) => one !== 'Alert'))
      this.document.addEventListener(`ion${kind}WillPresent`, () => this.wanted ?? this.isTapLost.set(false));
  }

  /** Notes where a tap leads; without a page, that it has got what it wanted. */
  want(page?: string): void {
    this.wanted = page;
    this.taps++;
    this.isTapLost.set(false);
    // A reload for a newer version may be under way: it goes to this page then.
    if (page) void this.newer?.then((isNewer) => isNewer && this.loadAgain());
  }

  /** False for an error of another kind. */
  handles(error: unknown): boolean {
    if (!isMissingCode(error)) return false;
    console.warn(error);
    const tap = this.taps;
    void this.isReplaced().then((isReplaced) => {
      if (!isReplaced && this.taps === tap) this.isTapLost.set(true);
    });
    return true;
  }

  /** Loads what no tap would ask for again, and tries until it arrives. */
  async need<T>(load: () => Promise<T>): Promise<T> {
    try {
      return await load();
    } catch (error) {
      if (!isMissingCode(error)) throw error;
      console.warn(error);
      const isLacking = !(await this.isReplaced());
      if (isLacking) this.lacking.update((count) => count + 1);
      await pause(askAgain);
      return await this.need(load).finally(() => isLacking && this.lacking.update((count) => count - 1));
    }
  }

  loadAgain(): void {
    const { baseURI, location } = this.document;
    const href = this.wanted && new URL(this.wanted, baseURI).href;
    if (!href || href === location.href) location.reload();
    else location.assign(href);
  }

  private isReplaced(): Promise<boolean> {
    this.newer ??= this.takeNewer();
    return Promise.race([this.newer, pause(patience).then(() => false)]);
  }

  /** Reloads for a newer version, unless there is unsaved work now or after the search. */
  private async takeNewer(): Promise<boolean> {
    const isFree = () => !this.unsaved.exists();
    const isNewer = await (isFree() &&
      this.injector
        .get(AppUpdates)
        .takeNewer(isFree)
        .catch(() => false));
    if (isNewer) this.loadAgain();
    else this.newer = undefined;
    return isNewer;
  }
}

/** Errors that nobody caught. */
@Injectable()
export class UncaughtErrors extends ErrorHandler {
  private readonly injector = inject(Injector);

  override handleError(error: unknown): void {
    if (!this.injector.get(MissingCode).handles(error)) super.handleError(error);
  }
}
