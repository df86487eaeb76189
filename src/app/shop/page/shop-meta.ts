import { Injectable, inject } from '@angular/core';

import { MetaData } from '@/core/language/meta-data';
import { Shop } from '@/core/records/shop';

/** What a link to a shop shows in other apps. */
@Injectable({ providedIn: 'root' })
export class ShopMeta {
  private readonly metaData = inject(MetaData);

  set({ id, name, menu_description, tags, thumb_url }: Shop): Promise<void> {
    return this.metaData.updateAll(
      `Tovelo ${name}`,
      menu_description,
      tags,
      'ko',
      'Tovelo - 우리 동네 맛집 배달',
      `/shops/${id}`,
      thumb_url,
    );
  }
}
