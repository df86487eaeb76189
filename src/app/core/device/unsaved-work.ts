import { DestroyRef, ElementRef, Injectable, inject } from '@angular/core';

import { pause } from '../pause';
import { openOverlays } from './back-closes-overlays';

const lookEvery = 1000;
/** Time to read the last message. */
const reading = 2000;

/**
 * What a reload would lose: a running action, whatever lies over the page, and text in a field, until it is emptied or
 * its page is left. Wait for `gone()` before a reload.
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

  /** Resolves when nothing is unsaved any more. */
  async gone(): Promise<void> {
    while (this.exists()) {
      while (this.exists()) await pause(lookEvery);
      await pause(reading);
    }
  }

  /**
   * Unsaved while `holds` is true, until the returned function is called. The fields in `page` no longer count by
   * themselves.
   */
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

/** Only typed text counts: a choice is quickly made again, and so is a search that has been left. */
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
