import { Injectable, inject, signal } from '@angular/core';

import { InstalledApp } from '@/platform/installed-app';

import { StorageService } from './storage-service';

@Injectable({ providedIn: 'root' })
export class AppStorage {
  private readonly app = inject(InstalledApp);
  private readonly storage = inject(StorageService);

  /** The version, as soon as this start has found it out: at the first start nothing is stored until then. */
  readonly latestVersion = signal('');

  setVersion(version: string): Promise<void> {
    this.latestVersion.set(version);
    return this.storage.set('tovelo:version', version);
  }

  /** The native shell knows its version; a web app only remembers the one that it accepted last. */
  async getVersion(): Promise<string | null> {
    return (await this.app.version()) ?? this.storage.get<string>('tovelo:version');
  }

  setDisabledChatCache = (disabled: boolean) => this.storage.set('tovelo:chat_cache', disabled);
  getDisabledChatCache = () => this.storage.get<boolean>('tovelo:chat_cache');

  setIsAppReview = (isReview: boolean) => this.storage.set('tovelo:is_app_review', isReview);
  getIsAppReview = () => this.storage.get<boolean>('tovelo:is_app_review');

  removeRequestReview = () => this.storage.remove('tovelo:request_review');
}
