import { DOCUMENT, Injectable, inject } from '@angular/core';

/** Adds a script to the page once. After a failure the next call tries again. */
@Injectable({ providedIn: 'root' })
export class ScriptLoader {
  private readonly document = inject(DOCUMENT);
  private readonly loaded = new Set<string>();

  loadScript(address: string, id: string): Promise<void> {
    if (this.loaded.has(id)) return Promise.resolve();
    return new Promise((resolve, reject) => {
      // The one before failed, or never came.
      this.document.getElementById(id)?.remove();
      const script = this.document.createElement('script');
      script.id = id;
      script.async = true;
      script.defer = true;
      script.onload = () => {
        this.loaded.add(id);
        resolve();
      };
      script.onerror = () => reject(new Error(`Failed to load script: ${address}`));
      script.src = address;
      this.document.body.append(script);
    });
  }
}
