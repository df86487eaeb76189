import { Injectable, inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';

import { Shop } from '@/core/records/shop';
import { OrderShip } from '@/core/records/user';
import { StorageService } from '@/core/storage/storage-service';
import { UserService } from '@/core/user/user-service';

const key = 'tovelo:first_shops';

interface FirstShops {
  language: string;
  place: string;
  shops: Shop[];
}

const placeOf = (place: OrderShip | null) => `${place?.lat} ${place?.lng}`;

/** The first shops of the last visit: the next one opens with them instead of a blank. */
@Injectable({ providedIn: 'root' })
export class FirstShopsStorage {
  private readonly storage = inject(StorageService);
  private readonly translate = inject(TranslateService);
  private readonly userService = inject(UserService);

  async remember(shops: Shop[], place: OrderShip | null): Promise<void> {
    const language = this.translate.getCurrentLang() ?? '';
    const first: FirstShops = { language, place: placeOf(place), shops: shops.slice(0, 2) };
    await this.storage.set(key, first);
  }

  /** None when they were for another place or are in another language. */
  async recall(): Promise<Shop[]> {
    const [first, place] = await Promise.all([
      this.storage.getRecord<FirstShops>(key),
      this.userService.getOrderShip(),
    ]);
    if (first?.language !== this.translate.getCurrentLang() || first?.place !== placeOf(place)) return [];
    return Array.isArray(first.shops) ? first.shops : [];
  }
}
