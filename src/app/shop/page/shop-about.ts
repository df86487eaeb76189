import { ChangeDetectionStrategy, Component, inject, input, signal } from '@angular/core';
import { RouterLink } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { callOutline, chatbubbleOutline, chevronForward } from 'ionicons/icons';

import { SoundService } from '@/core/feedback/sound-service';
import { internationalNumber } from '@/core/format/telephone';
import { Icon } from '@/core/icon';
import { ModalController } from '@/core/overlays/modal-controller';
import { Coupon } from '@/core/records/coupon';
import { Shop } from '@/core/records/shop';
import { CollapsibleMessage } from '@/shared/photos/collapsible-message';

import { CallTracking } from './call-tracking';
import { CourierFee } from './courier-fee';
import { Inquiry } from './inquiry';
import { openShopCoupons } from './open-shop-coupons';
import { openShopEvents } from './open-shop-events';
import { ShopCouponBanner } from './shop-coupon-banner';
import { ShopDefaultProfileItem } from './shop-default-profile-item';
import { ShopEventBanner } from './shop-event-banner';
import { ShopSalesItem } from './shop-sales-item';

/** What decides about an order at first sight; the rest unfolds. The page provides the courier's fee. */
@Component({
  selector: 'app-shop-about',
  imports: [
    CollapsibleMessage,
    Icon,
    RouterLink,
    ShopCouponBanner,
    ShopDefaultProfileItem,
    ShopEventBanner,
    ShopSalesItem,
    TranslatePipe,
  ],
  providers: [CallTracking],
  templateUrl: './shop-about.html',
  styleUrl: './shop-about.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ShopAbout {
  private readonly callTracking = inject(CallTracking);
  private readonly modals = inject(ModalController);
  private readonly soundService = inject(SoundService);
  protected readonly courier = inject(CourierFee);
  protected readonly inquiry = inject(Inquiry);
  protected readonly icons = { callOutline, chatbubbleOutline, chevronForward };

  readonly id = input.required<string>();
  readonly shop = input<Shop>();
  /** Whether the shop's own answer is here, not only what a list knew. */
  readonly loaded = input(false);
  readonly coupons = input<Coupon[]>([]);
  protected readonly isOpen = signal(false);

  protected call(shop: Shop): void {
    void this.soundService.playSelection();
    this.callTracking.call(this.id());
    location.href = `tel:${internationalNumber(shop)}`;
  }

  protected presentShopCouponModal(): void {
    void this.soundService.playSelection();
    void openShopCoupons(this.modals, this.id());
  }

  protected presentShopEventModal(): void {
    void this.soundService.playSelection();
    void openShopEvents(this.modals, this.id(), this.shop()?.promotions);
  }
}
