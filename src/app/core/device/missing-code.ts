import { DOCUMENT, ErrorHandler, Injectable, Injector, inject, signal } from '@angular/core';
import { EventType, Router } from '@angular/router';

import { AppUpdates } from '@/platform/app-updates';

import { overlayKinds } from './back-closes-overlays';
import { UnsavedWork } from './unsaved-work';

/** How browsers say that a part of the app didn't arrive, or that something else came in its place. */
const signs = /dynamically imported module|importing a module script failed|valid JavaScript MIME type/i;

export const isMissingCode = (error: unknown): boolean => signs.test((error as Error | undefined)?.message ?? '');

const askAgain = 5000;
/** To look for a newer version takes as long as to load it. */
const patience = 5000;

const pause = (ms: number) => new Promise<void>((resolve) => setTimeout(resolve, ms));

/** What people have tapped for, until it is there or they are elsewhere. */
interface Wanted {
  /** Where the tap leads. What opens over a page may have a page of its own. */
  page?: string;
  isMissing?: boolean;
}

/**
 * Most of the app arrives with its first use, and may not: a release has replaced it, or the line is dead.
 * Whatever a tap was for, it never ends in silence.
 */
@Injectable({ providedIn: 'root' })
export class MissingCode {
  private readonly document = inject(DOCUMENT);
  private readonly injector = inject(Injector);
  private readonly unsaved = inject(UnsavedWork);
  /** True as soon as a newer version is on its way. */
  private newer?: Promise<boolean>;

  readonly wanted = signal<Wanted>({});

  /** Keeps track of where taps lead. */
  follow(): void {
    const ends = [EventType.NavigationEnd, EventType.NavigationCancel, EventType.NavigationSkipped];
    this.injector.get(Router).events.subscribe((event) => {
      if (event.type === EventType.NavigationStart) this.want(event.url);
      else if (ends.includes(event.type)) this.want();
    });
    for (const kind of overlayKinds) this.document.addEventListener(`ion${kind}WillPresent`, () => this.want());
  }

  /** Somebody has tapped for this page, or for what it shows. Without one, they have what they wanted. */
  want(page?: string): void {
    this.wanted.set({ page });
    // This document is gone before its own answer could come.
    if (page) void this.newer?.then((isNewer) => isNewer && this.loadAgain());
  }

  /** False for an error of another kind. */
  handles(error: unknown): boolean {
    if (!isMissingCode(error)) return false;
    console.warn(error);
    void this.answer();
    return true;
  }

  /** Brings what the app needs wherever people are, and nobody taps for again: sooner or later it comes. */
  async need<T>(load: () => Promise<T>): Promise<T> {
    try {
      return await load();
    } catch (error) {
      if (!this.handles(error)) throw error;
      await pause(askAgain);
      const part = await this.need(load);
      this.wanted.update(({ page }) => ({ page }));
      return part;
    }
  }

  loadAgain(): void {
    const { baseURI, location } = this.document;
    const { page } = this.wanted();
    const href = page && new URL(page, baseURI).href;
    if (!href || href === location.href) location.reload();
    else location.assign(href);
  }

  private async answer(): Promise<void> {
    const tap = this.wanted();
    this.newer ??= this.takeNewer();
    if (await Promise.race([this.newer, pause(patience)])) return;
    if (this.wanted() === tap) this.wanted.set({ ...tap, isMissing: true });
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
