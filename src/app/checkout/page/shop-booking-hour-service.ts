import { HttpClient } from '@angular/common/http';
import { Injectable, inject } from '@angular/core';

import { api } from '@/core/http/api';
import { Id } from '@/core/records/common';
import { OrderType } from '@/core/records/order';

import { WheelValues } from './open-reservation-modal';

export interface BookingInfo {
  /** By date, "yyyyMMdd". */
  hours_by_date?: Record<string, WheelValues>;
  /** Days of the month. */
  reservation_day_values?: WheelValues | null;
  default_reservation_date?: string | null;
}

/** When a shop can be booked. */
@Injectable({ providedIn: 'root' })
export class ShopBookingHourService {
  private readonly http = inject(HttpClient);

  getShopBookingInfo = (shopId: Id, params: { type: OrderType }) =>
    this.http.get<BookingInfo>(api`/shop-booking-hours/shops/${shopId}/booking-info`, { params });
}
