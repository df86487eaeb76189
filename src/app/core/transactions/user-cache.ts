import { Injectable, inject } from '@angular/core';

import { StorageService } from '../storage/storage-service';
import { UserService } from '../user/user-service';

const stem = 'tovelo:transaction';

/** Live lists as each user of the device saw them last. */
@Injectable({ providedIn: 'root' })
export class UserCache {
  private readonly storage = inject(StorageService);
  private readonly userService = inject(UserService);

  async get<T>(list: string): Promise<T[] | null> {
    const key = await this.key(list);
    return key ? this.storage.getList<T>(key) : null;
  }

  /** Answers false when nobody is signed in to keep the list for. */
  async set(list: string, rows: unknown[]): Promise<boolean> {
    const key = await this.key(list);
    if (key) await this.storage.set(key, rows);
    return !!key;
  }

  /** Forgets the lists of all users. */
  clear = () => this.storage.removeKey(stem);

  private async key(list: string): Promise<string | undefined> {
    const user = await this.userService.getCurrentUser();
    return user?.id ? `${stem}:${user.id}:${list}` : undefined;
  }
}
