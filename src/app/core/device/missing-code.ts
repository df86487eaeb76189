import { ErrorHandler, Injectable, Injector, computed, inject, signal } from '@angular/core';
import { NavigationEnd, Router } from '@angular/router';
import { first } from 'rxjs';

import { AppUpdates } from '@/platform/app-updates';

import { UnsavedWork } from './unsaved-work';

/** How browsers say that a part of the app didn't arrive, or that something else came in its place. */
const signs = /dynamically imported module|importing a module script failed|valid JavaScript MIME type/i;

export const isMissingCode = (error: unknown): boolean => signs.test((error as Error | undefined)?.message ?? '');

/**
 * Most of the app arrives with its first use, and may not: a release has replaced it, or the line is dead.
 * Whatever a tap was for, it never ends in silence.
 */
@Injectable({ providedIn: 'root' })
export class MissingCode {
  private readonly injector = inject(Injector);
  private readonly unsaved = inject(UnsavedWork);
  /** Where the person wanted to go, until they are there after all, or elsewhere. */
  private readonly wanted = signal<string | undefined>(undefined);
  private readonly isPartLost = signal(false);
  private readonly isLatest = signal(false);
  private pageError?: unknown;
  private isLooking = false;
  private isLeaving = false;

  /** The person is asked to load the page again. */
  readonly isMissing = computed(() => this.isLatest() && (this.isPartLost() || !!this.wanted()));

  /** False for an error of another kind. `wanted` is the page that needed the code, if it was one. */
  handles(error: unknown, wanted?: string): boolean {
    if (!isMissingCode(error)) return false;
    console.warn(error);
    if (wanted) {
      this.remember(wanted);
      this.pageError = error;
      // It comes again, as an error that nobody has caught.
    } else if (error !== this.pageError) this.isPartLost.set(true);
    // The new version is on its way already, and comes where the person wants to go now.
    if (this.isLeaving && wanted) this.load(wanted);
    else if (!this.isLooking) void this.look();
    return true;
  }

  loadAgain(): void {
    this.load(this.wanted() ?? location.href);
  }

  private remember(wanted: string): void {
    this.wanted.set(wanted);
    const { events } = this.injector.get(Router);
    events.pipe(first((event) => event instanceof NavigationEnd)).subscribe(() => this.wanted.set(undefined));
  }

  private async look(): Promise<void> {
    this.isLooking = true;
    const isNewer =
      !this.unsaved.exists() &&
      (await this.injector
        .get(AppUpdates)
        .takeNewer()
        .catch(() => false));
    if (isNewer) this.loadAgain();
    else this.isLatest.set(true);
    this.isLooking = false;
  }

  private load(address: string): void {
    this.isLeaving = true;
    const { href } = new URL(address, document.baseURI);
    if (href === location.href) location.reload();
    else location.assign(href);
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
