import { Injectable, inject } from '@angular/core';
import { Observable } from 'rxjs';

import { Id } from '@/core/records/common';
import { CourierOrder } from '@/core/records/courier';
import { OrderStatus } from '@/core/records/order';
import { RealtimeDatabase } from '@/realtime/realtime-database';
import { Rs } from '@/realtime/rs';

/** The ride that runs for an order, null while there is none. Only the backend writes it. */
@Injectable({ providedIn: 'root' })
export class LalamoveApiOrderRealtimeService {
  private readonly database = inject(RealtimeDatabase);
  private readonly rs = inject(Rs);

  getLalamoveApiOrder(orderId: Id): Observable<CourierOrder | null> {
    return this.database.value(`${this.rs.getOrdersHome()}/${orderId}/progress_lalamove_api_order`);
  }

  getOrderStatus(orderId: Id): Observable<OrderStatus | null> {
    return this.database.value(`${this.rs.getOrdersHome()}/${orderId}/status`);
  }
}
