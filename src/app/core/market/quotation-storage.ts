import { Injectable, inject } from '@angular/core';

import { Id } from '@/core/records/common';
import { CourierQuotation } from '@/core/records/courier-quotation';
import { sameId } from '@/core/records/same-id';
import { OrderShip } from '@/core/records/user';
import { serverNow } from '@/core/server-now';
import { inTurn } from '@/core/storage/in-turn';
import { StorageService } from '@/core/storage/storage-service';
import { UserService } from '@/core/user/user-service';

const key = 'tovelo:lalamove_quotations';

/** The courier's prices that still hold, so that a shop's page needn't ask again. */
@Injectable({ providedIn: 'root' })
export class QuotationStorage {
  private readonly storage = inject(StorageService);
  private readonly userService = inject(UserService);
  private readonly inTurn = inTurn();

  setLalamoveQuotations = (quotations: CourierQuotation[]) => this.storage.set(key, quotations);
  getLalamoveQuotations = () => this.storage.getList<CourierQuotation>(key);
  clearQuotations = () => this.storage.remove(key);

  /** For any shop and any destination. */
  async getFilterLalamoveQuotations(): Promise<CourierQuotation[]> {
    const now = serverNow();
    return ((await this.getLalamoveQuotations()) ?? []).filter(
      (quote) => quote.status === 'success' && holds(quote, now),
    );
  }

  /** Takes the place of the shop's older quote for the present destination. */
  setLalamoveQuotation(quotation: CourierQuotation): Promise<boolean> {
    if (quotation.status !== 'success') return Promise.resolve(false);
    return this.inTurn(async () => {
      const place = await this.userService.getOrderShip();
      const now = serverNow();
      const others = ((await this.getLalamoveQuotations()) ?? []).filter(
        (quote) => holds(quote, now) && !(sameId(quote.shop_id, quotation.shop_id) && leadsTo(quote, place)),
      );
      await this.setLalamoveQuotations([...others, quotation]);
      return true;
    });
  }

  async getLalamoveQuotation(shopId: Id): Promise<CourierQuotation | undefined> {
    const [place, quotations] = await Promise.all([
      this.userService.getOrderShip(),
      this.getFilterLalamoveQuotations(),
    ]);
    return quotations.find((quote) => sameId(quote.shop_id, shopId) && leadsTo(quote, place));
  }
}

const holds = ({ expires_timestamp }: CourierQuotation, now: number) => Number(expires_timestamp) > now;

const same = (a?: number | string, b?: number | string) =>
  String(a ?? '') === String(b ?? '') || Number(a) === Number(b);
const leadsTo = ({ ship_lat, ship_lng }: CourierQuotation, place: OrderShip | null) =>
  same(ship_lat, place?.lat) && same(ship_lng, place?.lng);
