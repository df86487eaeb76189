import { DestroyRef, ElementRef, Injectable, inject } from '@angular/core';

import { pause } from '../pause';
import { openOverlays } from './back-closes-overlays';

const lookEvery = 1000;
/** What was said in the end wants to be read. */
const reading = 2000;

/**
 * What people have begun and another load of the app would lose: an action that still runs, whatever lies over the page,
 * and what they wrote into a field, until it is emptied or its page is left. Whoever loads the app anew waits for it.
 *
 *   await this.unsaved.gone();
 *   location.reload();
 */
@Injectable({ providedIn: 'root' })
export class UnsavedWork {
  private readonly written = new WeakSet<EventTarget>();
  private readonly holders = new Map<() => boolean, HTMLElement | undefined>();

  constructor() {
    document.addEventListener('input', ({ target }) => this.written.add(target!), true);
  }

  exists(): boolean {
    const isCovered = openOverlays().some(({ presented }) => presented);
    return isCovered || [...this.holders.keys()].some((holds) => holds()) || this.isWritten();
  }

  /** Once it is saved or its page left. */
  async gone(): Promise<void> {
    while (this.exists()) {
      while (this.exists()) await pause(lookEvery);
      await pause(reading);
    }
  }

  /** Until the returned function is called. The fields in `page` count no more by themselves. */
  hold(holds: () => boolean, page?: HTMLElement): () => void {
    this.holders.set(holds, page);
    return () => this.holders.delete(holds);
  }

  private isWritten(): boolean {
    const pages = [...this.holders.values()];
    return [...document.querySelectorAll<HTMLInputElement | HTMLTextAreaElement>('input, textarea')].some(
      (field) =>
        this.written.has(field) && isText(field) && field.value.trim() && !pages.some((page) => page?.contains(field)),
    );
  }
}

/** A choice is made again at once, and so is a search that has been left. */
function isText(field: HTMLInputElement | HTMLTextAreaElement): boolean {
  if (field.closest('ion-searchbar')) return field.getClientRects().length > 0;
  return !['checkbox', 'radio', 'file'].includes(field.type);
}

/**
 * For a page that knows better than its fields what is unsaved: some aren't on the screen, or stay there once they are
 * saved. Call it where the page is built.
 *
 *   holdsUnsavedWork(() => this.form.dirty);
 */
export function holdsUnsavedWork(holds: () => boolean | undefined): void {
  const { nativeElement } = inject<ElementRef<HTMLElement>>(ElementRef);
  inject(DestroyRef).onDestroy(inject(UnsavedWork).hold(() => !!holds(), nativeElement));
}
