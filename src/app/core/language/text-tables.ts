import { Injectable, inject } from '@angular/core';
import { CanMatchFn } from '@angular/router';
import { TranslateLoader, TranslateService } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';

import { Locale } from '../records/common';
import { TextLoader, fetchTable } from './text-loader';

const pause = 5000;

/** Loads the texts of a language; for a visit that begins at the home page, first the few that it shows. */
@Injectable({ providedIn: 'root' })
export class TextTables {
  private readonly translate = inject(TranslateService);
  /** The language whose texts haven't come; until they do, the app speaks Korean: better than no app. */
  private missing?: Locale;
  private next?: ReturnType<typeof setTimeout>;
  private coming = (inject(TranslateLoader) as TextLoader).beginsAtHome ? undefined : Promise.resolve();

  async use(language: Locale): Promise<void> {
    try {
      this.missing = language;
      await firstValueFrom(this.translate.use(language));
      if (this.missing === language) this.missing = undefined;
    } catch (error) {
      this.askLater(error);
    }
  }

  async whole(): Promise<void> {
    if (this.missing) await this.use(this.missing);
    if (!this.missing) await (this.coming ??= this.load());
  }

  private async load(): Promise<void> {
    const language = this.translate.getCurrentLang();
    if (!language || language === 'ko') return;
    try {
      this.translate.setTranslation(language, await fetchTable(language));
    } catch (error) {
      this.coming = undefined;
      this.askLater(error);
    }
  }

  /** The next page asks at once. */
  private askLater(error: unknown): void {
    console.warn('texts', error);
    clearTimeout(this.next);
    this.next = setTimeout(() => void this.whole(), pause);
  }
}

/** Holds a page back until its texts are here. */
export const textsAreHere: CanMatchFn = async () => {
  await inject(TextTables).whole();
  return true;
};
