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
/** To look for a newer version takes as long as to load it. */
const patience = 5000;

/**
 * Most of the app arrives with its first use, and may not: a release has replaced it, or the line is dead.
 * Whatever a tap was for, it never ends in silence.
 */
@Injectable({ providedIn: 'root' })
export class MissingCode {
  private readonly document = inject(DOCUMENT);
  private readonly injector = inject(Injector);
  private readonly unsaved = inject(UnsavedWork);
  /** Where the last tap leads, until that is there or people are elsewhere. */
  private wanted?: string;
  private taps = 0;
  private readonly isTapLost = signal(false);
  /** So many parts are asked for again, though nobody taps for them. */
  private readonly lacking = signal(0);
  /** True as soon as a newer version is on its way. */
  private newer?: Promise<boolean>;

  /** The person is asked to load the page again. */
  readonly isMissing = computed(() => this.isTapLost() || this.lacking() > 0);

  /** Keeps track of where taps lead. */
  follow(): void {
    this.injector.get(Router).events.subscribe((event) => {
      if (event instanceof NavigationStart) this.want(event.url);
      else if (event instanceof NavigationError ? !isMissingCode(event.error) : hasEnded(event)) this.want();
    });
    // What opens over a page mostly has no page of its own. Alerts open by themselves, too.
    for (const kind of overlayKinds.filter((one) => one !== 'Alert'))
      this.document.addEventListener(`ion${kind}WillPresent`, () => this.wanted ?? this.isTapLost.set(false));
  }

  /** Somebody has tapped for this page, or for what it shows. Without one, they have what they wanted. */
  want(page?: string): void {
    this.wanted = page;
    this.taps++;
    this.isTapLost.set(false);
    // This document is gone before its own answer could come.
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

  /** Brings what the app needs wherever people are, and nobody taps for again: sooner or later it comes. */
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

  /** Nothing is loaded over what people have begun, also while the newer version was being looked for. */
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
