import { Injectable, inject } from '@angular/core';
import { Observable, map } from 'rxjs';

import { Id } from '@/core/records/common';
import { CourierOrder } from '@/core/records/courier';
import { normalize } from '@/core/records/normalize';
import { OrderStatus } from '@/core/records/order-status';
import { OrderCopies } from '@/realtime/order-copies';
import { RealtimeDatabase } from '@/realtime/realtime-database';

/** The ride that runs for an order, null while there is none. Only the backend writes it. */
@Injectable({ providedIn: 'root' })
export class LalamoveApiOrderRealtimeService {
  private readonly copies = inject(OrderCopies);
  private readonly database = inject(RealtimeDatabase);

  getLalamoveApiOrder(orderId: Id): Observable<CourierOrder | null> {
    const ride = this.database.value<CourierOrder>(
      `${this.copies.master({ id: orderId })}/progress_lalamove_api_order`,
    );
    return ride.pipe(map(normalize));
  }

  getOrderStatus(orderId: Id): Observable<OrderStatus | null> {
    return this.database.value(`${this.copies.master({ id: orderId })}/status`);
  }
}
