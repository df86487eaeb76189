import { Injectable, inject } from '@angular/core';
import { CanMatchFn } from '@angular/router';
import { TranslateLoader, TranslateService } from '@ngx-translate/core';
import { first, firstValueFrom } from 'rxjs';

import { Network } from '@/platform/network';

import { Locale } from '../records/common';
import { TextLoader, fetchTable } from './text-loader';

const askAgain = 10_000;

/** Loads the texts of a language; for a visit that begins at the home page, first the few that it shows. */
@Injectable({ providedIn: 'root' })
export class TextTables {
  private readonly network = inject(Network);
  private readonly translate = inject(TranslateService);
  /** The language whose texts haven't come; until they do, the app speaks Korean: better than no app. */
  private missing?: Locale;
  private next?: ReturnType<typeof setTimeout>;
  private coming = (inject(TranslateLoader) as TextLoader).beginsAtHome ? undefined : Promise.resolve();

  async use(language: Locale): Promise<void> {
    const isFirstTry = this.missing !== language;
    try {
      this.missing = language;
      await firstValueFrom(this.translate.use(language));
      if (this.missing === language) this.missing = undefined;
    } catch (error) {
      console.warn('texts', error);
      clearTimeout(this.next);
      this.next = setTimeout(() => this.missing && void this.whole(), askAgain);
      if (isFirstTry) this.askWhenBack();
    }
  }

  async whole(): Promise<void> {
    if (this.missing) await this.use(this.missing);
    if (!this.missing) await (this.coming ??= this.load());
  }

  /** The line may be back earlier. */
  private askWhenBack(): void {
    this.network.status.pipe(first(Boolean)).subscribe(() => void this.whole());
    this.network.doubt();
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
