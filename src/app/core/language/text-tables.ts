import { Injectable, inject } from '@angular/core';
import { CanMatchFn } from '@angular/router';
import { TranslateLoader, TranslateService } from '@ngx-translate/core';

import { TextLoader, fetchTable } from './text-loader';

/** A visit that begins at the home page begins with the few texts that it shows; this brings the others. */
@Injectable({ providedIn: 'root' })
export class TextTables {
  private readonly translate = inject(TranslateService);
  private coming = (inject(TranslateLoader) as TextLoader).beginsAtHome ? undefined : Promise.resolve();

  whole(): Promise<void> {
    return (this.coming ??= this.load());
  }

  private async load(): Promise<void> {
    const language = this.translate.getCurrentLang();
    if (!language || language === 'ko') return;
    try {
      this.translate.setTranslation(language, await fetchTable(language));
    } catch (error) {
      console.warn('texts', error);
      // The next page asks again.
      this.coming = undefined;
    }
  }
}

/** Holds a page back until its texts are here. */
export const textsAreHere: CanMatchFn = async () => {
  await inject(TextTables).whole();
  return true;
};
