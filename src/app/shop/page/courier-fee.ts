import { Injectable, inject, signal } from '@angular/core';
import { firstValueFrom } from 'rxjs';

import { LalamoveEventService } from '@/core/market/lalamove-event-service';
import { QuotationStorage } from '@/core/market/quotation-storage';
import { Params } from '@/core/http/api';
import { CourierQuotation } from '@/core/records/courier-quotation';
import { Shop } from '@/core/records/shop';
import { UserService } from '@/core/user/user-service';

import { ShopPageService } from './shop-page-service';

/**
 * The courier's fee from a shop to the customer: the stored quote while it is valid, or else a new one, which is stored
 * and published to open lists. Each screen provides its own.
 */
@Injectable()
export class CourierFee {
  private readonly lalamoveEventService = inject(LalamoveEventService);
  private readonly shopPageService = inject(ShopPageService);
  private readonly userService = inject(UserService);
  private readonly quotationStorage = inject(QuotationStorage);
  private asked = 0;

  readonly loading = signal(false);
  readonly quotation = signal<CourierQuotation | undefined>(undefined);

  async ask({ id, delivery_type }: Partial<Shop>): Promise<CourierQuotation | undefined> {
    const turn = ++this.asked;
    const kept = await this.quotationStorage.getLalamoveQuotation(id!);
    const quotation = kept ?? (await this.request(id!, { delivery_type: delivery_type ?? '' }));
    // A newer request has replaced this one.
    if (turn !== this.asked) return undefined;
    this.loading.set(false);
    this.quotation.set(quotation);
    return quotation;
  }

  private async request(id: NonNullable<Shop['id']>, params: Params): Promise<CourierQuotation | undefined> {
    this.loading.set(true);
    try {
      const place = await this.userService.getOrderShip();
      const quotation = await firstValueFrom(
        this.shopPageService.getLalamoveQuotation(id, {
          ...params,
          ship_address: place?.address ?? '',
          ship_address_detail: place?.address_detail ?? '',
        }),
      );
      if (quotation.status !== 'success') return undefined;
      await this.quotationStorage.setLalamoveQuotation(quotation);
      this.lalamoveEventService.publishChangeQuotation(quotation);
      return quotation;
    } catch {
      // On failure the shop's own fee stays.
      return undefined;
    }
  }
}
