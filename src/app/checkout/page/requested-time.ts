import { Injectable, inject } from '@angular/core';

import { formatDate, nextStep, readDate } from '@/core/format/date';
import { localIso } from '@/core/format/local-iso';
import { ModalController } from '@/core/overlays/modal-controller';
import { OrderType } from '@/core/records/order';
import { busy } from '@/shared/once/busy';

import { Checkout, localMinute } from './checkout';
import { openReservationModal } from './open-reservation-modal';
import { ShopBookingHourService } from './shop-booking-hour-service';

/** The hour that has begun, and so many after it. */
function startOfHour(hoursLater = 0, now = new Date()): string {
  return localIso(new Date(now.getFullYear(), now.getMonth(), now.getDate(), now.getHours() + hoursLater))!;
}

function maxDay(type: OrderType, now = new Date()): string {
  const days = type === 'delivery' ? 3 : 30;
  return formatDate(new Date(now.getFullYear(), now.getMonth(), now.getDate() + days), 'yyyy-MM-dd');
}

/** The wheel for the time at which the customer wants the order. */
@Injectable()
export class RequestedTime {
  private readonly checkout = inject(Checkout);
  private readonly modals = inject(ModalController);
  private readonly shopBookingHourService = inject(ShopBookingHourService);
  private readonly asking = busy({ overlay: true });
  private reservationDate?: string;

  async onReservationDate(): Promise<void> {
    const { checkout } = this;
    const [type, shop] = [checkout.type(), checkout.shopInfo()];
    const info = await this.asking
      .run(() => this.shopBookingHourService.getShopBookingInfo(checkout.cart().shop_id ?? '', { type }))
      // The row can be tapped again.
      .catch(() => undefined);
    if (!info || this.asking.isLeft()) return;
    const start = readDate(
      info.default_reservation_date ?? (checkout.order().reservation_date || this.reservationDate),
    );
    const { data } = await openReservationModal(this.modals, {
      reservationDate: start ? localIso(nextStep(start, 30))! : startOfHour(2),
      minDay: startOfHour(),
      maxDay: maxDay(type),
      hoursByDate: info.hours_by_date,
      reservationDayValues: info.reservation_day_values,
      isDisabled: !!shop?.disabled_reservation_date,
      isNowDisabled: !!shop?.default_reservation_date,
    });
    if (!data) return;
    this.reservationDate = data.reservationDate;
    checkout.form().patchValue({ reservation_date: localMinute(data.reservationDate) });
  }
}
