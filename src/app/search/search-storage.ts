import { Injectable, inject } from '@angular/core';

import { inTurn } from '@/core/storage/in-turn';
import { StorageService } from '@/core/storage/storage-service';

const key = 'tovelo:latest_search_words';
const most = 10;

/** What was looked for on this device, newest first. */
@Injectable({ providedIn: 'root' })
export class SearchStorage {
  private readonly storage = inject(StorageService);
  private readonly inTurn = inTurn();

  getSearchWords = () => this.storage.getList<string>(key);
  saveSearchWordsAll = (words: string[]) => this.inTurn(() => this.storage.set(key, words));
  clear = () => this.inTurn(() => this.storage.set(key, null));

  saveSearchWords = (word: string) =>
    this.inTurn(async () => {
      const others = ((await this.getSearchWords()) ?? []).filter((one) => one !== word);
      await this.storage.set(key, [word, ...others].slice(0, most));
    });
}
