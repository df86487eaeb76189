import { Injectable } from '@angular/core';

/** Runs pieces of work with the same name one after the other, also across the windows of a browser. */
@Injectable({ providedIn: 'root' })
export class Turns {
  private readonly last = new Map<string, Promise<unknown>>();
  private isShared?: Promise<boolean>;

  async take<T>(name: string, work: () => Promise<T>): Promise<T> {
    // Browsers that block the data of sites refuse locks: then the turns hold for this window.
    this.isShared ??= (async () => !!(await navigator.locks.query()))().catch(() => false);
    const next = (await this.isShared) ? () => this.locked(name, work) : work;
    const turn = (this.last.get(name) ?? Promise.resolve()).then(next, next);
    this.last.set(name, turn);
    try {
      return await turn;
    } finally {
      if (this.last.get(name) === turn) this.last.delete(name);
    }
  }

  /**
   * Frees the lock when the page is left: Safari keeps such a page, older versions even with its locks, for which all
   * others would wait. What had begun goes on once somebody comes back.
   */
  private async locked<T>(name: string, work: () => Promise<T>): Promise<T> {
    const free = await lock(name);
    window.addEventListener('pagehide', free, { once: true });
    try {
      return await work();
    } finally {
      free();
      window.removeEventListener('pagehide', free);
    }
  }
}

/** Resolves once this page has the lock, to what frees it. */
const lock = (name: string) =>
  new Promise<() => void>((resolve, reject) => {
    navigator.locks.request(name, () => new Promise<void>(resolve)).catch(reject);
  });
