import { Injectable, computed, effect, inject, signal, untracked } from '@angular/core';

import { readDate } from '@/core/format/date';
import { momentAt } from '@/core/format/local-iso';
import { shopTime } from '@/core/format/shop-time';
import { ModalController } from '@/core/overlays/modal-controller';
import { OrderType } from '@/core/records/order';
import { serverNow } from '@/core/server-now';
import { ConnectService } from '@/realtime/connect-service';
import { busy } from '@/shared/once/busy';
import { tick } from '@/shared/once/tick';

import { Placing } from '../placing/placing';
import { Checkout } from './checkout';
import { openReservationModal } from './open-reservation-modal';
import { ShopBookingHourService } from './shop-booking-hour-service';
import { hoursLater, nearestTime } from './wheel-hours';

const daysAhead: Record<OrderType, number> = { delivery: 3, packing: 30, reservation: 30 };

/** The wheel for the time at which the customer wants the order. It shows the shop's clock. */
@Injectable()
export class RequestedTime {
  private readonly checkout = inject(Checkout);
  private readonly modals = inject(ModalController);
  private readonly placing = inject(Placing);
  private readonly shopBookingHourService = inject(ShopBookingHourService);
  private readonly asking = busy({ overlay: true });
  private readonly isChoosing = signal(false);

  /** The phone is in another time zone than the shop. */
  readonly isElsewhere = computed(() => {
    const now = serverNow();
    return shopTime(now, this.checkout.shopInfo()?.timezone) !== shopTime(now);
  });

  constructor() {
    const connect = inject(ConnectService);
    const now = tick();
    const isOver = computed(() => (this.checkout.order().reservation_date ?? Infinity) < now());
    // The requested time has passed while the page was open: the backend may propose another one.
    effect(() => {
      if (isOver() && !this.isChoosing() && !this.placing.ordering() && !connect.disconnectRealtime())
        untracked(() => void this.checkout.askAnew());
    });
  }

  async onReservationDate(): Promise<void> {
    const { checkout } = this;
    const [type, shop] = [checkout.type(), checkout.shopInfo()];
    const info = await this.asking
      .run(() => this.shopBookingHourService.getShopBookingInfo(checkout.cart().shop_id ?? '', { type }))
      // After a failure the row can be tapped again.
      .catch(() => undefined);
    if (!info || this.asking.isLeft()) return;
    const shown = (moment: number) => shopTime(moment, shop?.timezone).slice(0, 16);
    const now = shown(serverNow());
    const hour = `${now.slice(0, 13)}:00`;
    const wanted = readDate(info.default_reservation_date)?.getTime() ?? checkout.order().reservation_date;
    this.isChoosing.set(true);
    const { data } = await openReservationModal(this.modals, {
      reservationDate: nearestTime(wanted ? shown(wanted) : hoursLater(hour, 2), now, info.hours_by_date),
      minDay: hour,
      maxDay: hoursLater(hour, 24 * daysAhead[type]).slice(0, 10),
      hoursByDate: info.hours_by_date,
      reservationDayValues: info.reservation_day_values ?? undefined,
      isElsewhere: this.isElsewhere(),
      isDisabled: !!shop?.disabled_reservation_date,
      isNowDisabled: !!shop?.default_reservation_date,
    }).finally(() => this.isChoosing.set(false));
    if (!data) return;
    checkout.choose({ reservation_date: momentAt(data.reservationDate ?? '', shop?.timezone) });
  }
}
