import { Injectable, inject } from '@angular/core';
import { Router } from '@angular/router';
import { firstValueFrom } from 'rxjs';

import { SoundService } from '@/core/feedback/sound-service';
import { ShopService } from '@/core/market/shop-service';
import { PopoverController } from '@/core/overlays/popover-controller';
import { Shop } from '@/core/records/shop';
import { KakaoService } from '@/shared/share/kakao-service';
import { openSocialSharing } from '@/shared/share/open-social-sharing';

/** Tells others about a shop, in its newest words and pictures. */
@Injectable({ providedIn: 'root' })
export class ShopShare {
  private readonly kakaoService = inject(KakaoService);
  private readonly popovers = inject(PopoverController);
  private readonly router = inject(Router);
  private readonly shopService = inject(ShopService);
  private readonly soundService = inject(SoundService);

  async open(event: Event, shop: Shop): Promise<void> {
    void this.soundService.playSelection();
    const page = this.router.url;
    const { description, files } = await firstValueFrom(this.shopService.getSocialShareById(shop.id!));
    if (this.router.url !== page) return;
    const current = { ...shop, description, files };
    await openSocialSharing(this.popovers, event, {
      title: shop.name,
      desc: description,
      kakaoFeedTemplate: this.kakaoService.getShopKakaoFeedTemplate(current),
      routerUrl: this.router.url,
    });
  }
}
