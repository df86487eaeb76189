import { Injectable, inject } from '@angular/core';

import { StorageService } from '../storage/storage-service';

/** Whether the app starts for the first time on this device. */
@Injectable({ providedIn: 'root' })
export class AppCheckService {
  private readonly storage = inject(StorageService);

  /** Not stored until the first start has finished. */
  getIsFirstLaunch = () => this.storage.get<boolean>('tovelo:is_first_launch');
  setIsFirstLaunch = (isFirst: boolean) => this.storage.set('tovelo:is_first_launch', isFirst);

  getNoFirstOpen = () => this.storage.get<boolean>('tovelo:no_first_open');
  setNoFirstOpen = (isSet: boolean) => this.storage.set('tovelo:no_first_open', isSet);
}
