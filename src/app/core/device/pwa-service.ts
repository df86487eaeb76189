import { DOCUMENT, Injectable, inject, signal } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';

import { AppUpdates } from '@/platform/app-updates';

import { MissingCode } from './missing-code';
import { UnsavedWork } from './unsaved-work';

/** The browser's own question whether to install the app, kept until somebody asks for it. */
export interface InstallPrompt extends Event {
  prompt(): Promise<void>;
  userChoice: Promise<{ outcome: 'accepted' | 'dismissed' }>;
}

const checkEvery = 300_000;

/** Keeps the installed web app current. */
@Injectable({ providedIn: 'root' })
export class PwaService {
  private readonly document = inject(DOCUMENT);
  private readonly missingCode = inject(MissingCode);
  private readonly translate = inject(TranslateService);
  private readonly unsaved = inject(UnsavedWork);
  private readonly updates = inject(AppUpdates);

  readonly promptEvent = signal<InstallPrompt | undefined>(undefined);
  updateAvailable = false;
  private isReloading = false;

  init(): void {
    const page = this.document.defaultView as (Window & { installPrompt?: InstallPrompt }) | null;
    // The browser may have asked while the app was still loading; the index page has kept its question.
    this.promptEvent.set(page?.installPrompt);
    page?.addEventListener('beforeinstallprompt', (event) => {
      event.preventDefault();
      this.promptEvent.set(event as InstallPrompt);
    });
    if (!this.updates.isEnabled) return;
    this.updates.ready.subscribe(() => void this.takeUpdate());
    this.updates.working().subscribe(() => void this.keepTexts());
    this.document.addEventListener('visibilitychange', () => {
      if (this.isVisible()) void this.check();
    });
    setInterval(() => void this.check(), checkEvery);
  }

  async promptUpdateIfVisible(): Promise<void> {
    // No question when the new version is already being loaded.
    if (!this.updateAvailable || !this.isVisible() || this.isReloading) return;
    const question = this.translate.instant('새 버전이 있습니다. 새로고침 하시겠습니까?') as string;
    if (this.document.defaultView!.confirm(question)) await this.takeUpdate();
    else this.updateAvailable = false;
  }

  /**
   * The service worker keeps only what is loaded after its start, and the texts came before. Without them the app would
   * speak Korean offline.
   */
  private async keepTexts(): Promise<void> {
    await fetch(`assets/i18n/${this.translate.getCurrentLang()}.json`).catch(() => undefined);
  }

  private isVisible = () => this.document.visibilityState === 'visible';

  private async check(): Promise<void> {
    try {
      if (!(await this.updates.check())) return;
      this.updateAvailable = true;
      await this.promptUpdateIfVisible();
    } catch (error) {
      console.warn('check for a new version', error);
    }
  }

  private async takeUpdate(): Promise<void> {
    if (this.isReloading) return;
    this.isReloading = true;
    await this.unsaved.gone();
    try {
      await this.updates.activate();
      this.missingCode.loadAgain();
    } catch (error) {
      this.isReloading = false;
      console.warn('new version', error);
    }
  }
}
