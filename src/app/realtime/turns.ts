import { Injectable } from '@angular/core';

/** Runs pieces of work with the same name one after the other, also across the windows of a browser. */
@Injectable({ providedIn: 'root' })
export class Turns {
  private readonly last = new Map<string, Promise<unknown>>();
  private isShared?: Promise<boolean>;

  async take<T>(name: string, work: () => Promise<T>): Promise<T> {
    // Browsers that block the data of sites refuse locks: then the turns hold for this window.
    this.isShared ??= (async () => !!(await navigator.locks.query()))().catch(() => false);
    if (await this.isShared) return await navigator.locks.request(name, work);
    const turn = (this.last.get(name) ?? Promise.resolve()).then(work, work);
    this.last.set(name, turn);
    try {
      return await turn;
    } finally {
      if (this.last.get(name) === turn) this.last.delete(name);
    }
  }
}
