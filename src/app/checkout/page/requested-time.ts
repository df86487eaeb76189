import { Injectable, computed, effect, inject, signal, untracked } from '@angular/core';

import { isoAt, localIso } from '@/core/format/local-iso';
import { ModalController } from '@/core/overlays/modal-controller';
import { OrderType } from '@/core/records/order';
import { serverNow } from '@/core/server-now';
import { ConnectService } from '@/realtime/connect-service';
import { busy } from '@/shared/once/busy';
import { tick } from '@/shared/once/tick';

import { Placing } from '../placing/placing';
import { Checkout, isPast } from './checkout';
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
  private reservationDate?: string;

  /** The phone's clock shows another time. */
  readonly isElsewhere = computed(() => {
    const [zone, now] = [this.checkout.shopInfo()?.timezone, serverNow()];
    return localIso(now, zone) !== localIso(now);
  });

  constructor() {
    const connect = inject(ConnectService);
    const now = tick();
    const isOver = computed(() => isPast(this.checkout.order().reservation_date, now()));
    // On a page that was left open: by then the shop has opened or closed, too.
    effect(() => {
      if (isOver() && !this.isChoosing() && !this.placing.ordering() && !connect.disconnectRealtime())
        untracked(() => void this.checkout.getCheckoutInfo());
    });
  }

  async onReservationDate(): Promise<void> {
    const { checkout } = this;
    const [type, shop] = [checkout.type(), checkout.shopInfo()];
    const info = await this.asking
      .run(() => this.shopBookingHourService.getShopBookingInfo(checkout.cart().shop_id ?? '', { type }))
      // The row can be tapped again.
      .catch(() => undefined);
    if (!info || this.asking.isLeft()) return;
    const shown = (date: string | number) => localIso(date, shop?.timezone)?.slice(0, 16);
    const now = shown(serverNow())!;
    const hour = `${now.slice(0, 13)}:00`;
    const wanted = shown(
      info.default_reservation_date || checkout.order().reservation_date || this.reservationDate || '',
    );
    this.isChoosing.set(true);
    const { data } = await openReservationModal(this.modals, {
      reservationDate: nearestTime(wanted ?? hoursLater(hour, 2), now, info.hours_by_date),
      minDay: hour,
      maxDay: hoursLater(hour, 24 * daysAhead[type]).slice(0, 10),
      hoursByDate: info.hours_by_date,
      reservationDayValues: info.reservation_day_values,
      isElsewhere: this.isElsewhere(),
      isDisabled: !!shop?.disabled_reservation_date,
      isNowDisabled: !!shop?.default_reservation_date,
    }).finally(() => this.isChoosing.set(false));
    if (!data) return;
    this.reservationDate = data.reservationDate && isoAt(data.reservationDate, shop?.timezone);
    checkout.form().patchValue({ reservation_date: this.reservationDate ?? '' });
  }
}
