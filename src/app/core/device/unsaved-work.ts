import { DestroyRef, Injectable, inject } from '@angular/core';

const lookEvery = 1000;

/** What open pages hold and another load of the app would lose. A new version waits for it. */
@Injectable({ providedIn: 'root' })
export class UnsavedWork {
  private readonly holders = new Set<() => boolean>();

  exists(): boolean {
    return [...this.holders].some((holds) => holds());
  }

  /** Once it is saved or its page left. */
  async gone(): Promise<void> {
    while (this.exists()) await new Promise((resolve) => setTimeout(resolve, lookEvery));
  }

  /** Until the returned function is called. */
  hold(holds: () => boolean): () => void {
    this.holders.add(holds);
    return () => this.holders.delete(holds);
  }
}

/**
 * A page or modal says that it holds unsaved work, where it is built:
 *
 *   holdsUnsavedWork(() => this.form.dirty);
 */
export function holdsUnsavedWork(holds: () => boolean | undefined): void {
  inject(DestroyRef).onDestroy(inject(UnsavedWork).hold(() => !!holds()));
}
