import { Injectable, inject } from '@angular/core';

import { StorageService } from '@/core/storage/storage-service';

const day = 86_400_000;

/** Remembers when a hint was first shown, so that it comes only for a number of days. */
@Injectable({ providedIn: 'root' })
export class DatetimeStorage {
  private readonly storage = inject(StorageService);

  /** The key is given in full. */
  saveTime(key: string, time: number): Promise<void> {
    return this.storage.set(key, time);
  }

  /** Whether the hint may show: for so many days after the first call, with 0 days only at that call. */
  async getIsAgo(name: string, days = 1): Promise<boolean> {
    const key = `tovelo:${name}`;
    const since = await this.storage.get<number>(key);
    if (since) return Date.now() - since < days * day;
    await this.saveTime(key, Date.now());
    return true;
  }

  /** Ends the hint for good: the user has closed it. */
  setAgo(name: string, days = 1): Promise<void> {
    return this.saveTime(`tovelo:${name}`, Date.now() - days * day);
  }
}
