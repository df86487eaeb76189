import { Injectable, inject } from '@angular/core';

import { HomeBanner } from '@/core/records/home';
import { StorageService } from '@/core/storage/storage-service';

const key = 'tovelo:home_banners';

/** The banners of the last visit, which show until today's arrive. */
@Injectable({ providedIn: 'root' })
export class BannerStorage {
  private readonly storage = inject(StorageService);

  setHomeBanners = (banners: HomeBanner[]) => this.storage.set(key, banners);

  async getHomeTopBanners(): Promise<HomeBanner[]> {
    return this.filterHomeBanners(await this.storage.getList<HomeBanner>(key), 'home');
  }

  filterHomeBanners(banners: HomeBanner[] | null | undefined, position: string): HomeBanner[] {
    return (banners ?? []).filter((banner) => banner.files?.length && banner.position === position);
  }
}
