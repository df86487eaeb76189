import { DOCUMENT, Injectable, inject } from '@angular/core';

import { DeviceLanguage } from '@/platform/device-language';
import { Shell } from '@/platform/shell';

import { environment } from '../environment';
import { Locale } from '../records/common';
import { UserService } from '../user/user-service';
import { isLocale, localeOf } from './locales';
import { LazyLoadScriptService } from './lazy-load-script-service';
import { TextTables } from './text-tables';

/** The families that a script needs beside Noto Sans, for phones that lack them. */
const fonts: Partial<Record<Locale, string>> = { vi: 'TC', ja: 'JP', zh: 'SC', th: 'Thai', ko: 'KR' };

/** Chooses the language at start and marks the page with it. */
@Injectable({ providedIn: 'root' })
export class LocaleService {
  private readonly document = inject(DOCUMENT);
  private readonly texts = inject(TextTables);
  private readonly users = inject(UserService);
  private readonly shell = inject(Shell);
  private readonly device = inject(DeviceLanguage);
  private readonly scripts = inject(LazyLoadScriptService);

  private isChosen = () => {};
  /** Resolves once the language is stored: from then on, requests name it. */
  readonly chosen = new Promise<void>((resolve) => (this.isChosen = resolve));

  /** Resolves when the language is applied and its texts are here, so that nothing is drawn without them. */
  async init(): Promise<void> {
    const asked = this.shell.isNative ? undefined : this.getQueryParams()['locale'];
    if (isLocale(asked)) return this.setLocale(asked);
    if (!(await this.users.isEmptyLocale())) return this.setLocale(localeOf(await this.users.getLocale()));
    if (!this.shell.isNative) return this.setLocale(this.browserLanguage());
    return this.setLocale(localeOf(await this.device.preferred().catch(() => undefined)));
  }

  async setLocale(language: Locale): Promise<void> {
    const texts = this.texts.use(language);
    void this.users.saveLocale(language).then(() => this.isChosen());
    this.document.documentElement.lang = language;
    this.updateMetaLanguage(language);
    this.document.body.setAttribute('data-theme', language);
    if (this.shell.isAndroid) this.setFont(language);
    await texts;
  }

  browserLanguage(): Locale {
    const { languages, language } = this.document.defaultView!.navigator;
    return localeOf(languages?.[0] ?? language);
  }

  getQueryParams(): Record<string, string> {
    // Unlike a decoder of our own, this one leaves a malformed escape as it stands.
    return Object.fromEntries(new URLSearchParams(this.document.location.search));
  }

  updateMetaLanguage(language: Locale): void {
    let meta = this.document.head.querySelector<HTMLMetaElement>('meta[name="language"]');
    if (!meta) {
      meta = this.document.createElement('meta');
      meta.name = 'language';
      this.document.head.append(meta);
    }
    meta.content = language;
  }

  setFont(language: Locale): void {
    const own = fonts[language] && `Noto Sans ${fonts[language]}`;
    const families = ['Noto Sans', ...(own ? [own] : [])];
    const query = families.map((family) => `family=${family.replaceAll(' ', '+')}:wght@500;600`).join('&');
    // Outside services are for real deployments, which have a measurement id.
    if (environment.firebase.measurementId) {
      this.scripts.loadStyle(`https://fonts.googleapis.com/css2?${query}&display=swap`);
    }
    this.document.documentElement.style.setProperty(
      '--ion-font-family',
      [...families.reverse().map((family) => `'${family}'`), 'sans-serif'].join(', '),
    );
  }
}
