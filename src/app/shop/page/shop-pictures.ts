import { Injectable, inject } from '@angular/core';

import { Shop } from '@/core/records/shop';
import { PhotoViewsModalComponentService } from '@/shared/photos/photo-views-modal-component-service';
import { shopPicturesFeed } from '@/shared/share/kakao-templates';

/** A shop's pictures on the whole screen, beginning with one of them. */
@Injectable({ providedIn: 'root' })
export class ShopPictures {
  private readonly viewer = inject(PhotoViewsModalComponentService);

  open(shop: Partial<Shop>, urls: string[], start: number): void {
    const photos = urls.map((url, i) => ({ title: shop.name, url, selected: i === start }));
    void this.viewer.presentPhotoViewsModal(photos, () => undefined, shop.name, shopPicturesFeed(shop, urls));
  }
}
