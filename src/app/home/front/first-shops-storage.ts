import { Injectable, inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';

import { HomeIndex } from '@/core/records/home';
import { OrderShip } from '@/core/records/user';
import { StorageService } from '@/core/storage/storage-service';
import { UserService } from '@/core/user/user-service';

const key = 'tovelo:first_shops';

/** The first shops with what is drawn above or beside them, which would push them down if it came later. */
type FirstShops = Pick<HomeIndex, 'shop_page' | 'mart_list' | 'tag_words'>;

interface Stored {
  language: string;
  place: string;
  index?: FirstShops;
}

const placeOf = (place: OrderShip | null) => `${place?.lat} ${place?.lng}`;

/** The first shops of the last visit: the next one opens with them instead of a blank. */
@Injectable({ providedIn: 'root' })
export class FirstShopsStorage {
  private readonly storage = inject(StorageService);
  private readonly translate = inject(TranslateService);
  private readonly userService = inject(UserService);

  async remember({ shop_page, mart_list, tag_words }: HomeIndex, place: OrderShip | null): Promise<void> {
    const language = this.translate.getCurrentLang() ?? '';
    const index = { shop_page: { data: shop_page?.data?.slice(0, 2) }, mart_list, tag_words };
    await this.storage.set(key, { language, place: placeOf(place), index } satisfies Stored);
  }

  /** Undefined if they were stored for another address or language. */
  async recall(): Promise<FirstShops | undefined> {
    const [first, place] = await Promise.all([this.storage.getRecord<Stored>(key), this.userService.getOrderShip()]);
    if (first?.language !== this.translate.getCurrentLang() || first?.place !== placeOf(place)) return undefined;
    return first.index;
  }
}
