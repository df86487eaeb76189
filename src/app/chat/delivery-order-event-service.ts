import { Injectable } from '@angular/core';
import { Subject } from 'rxjs';

import { RealtimeDeliveryOrder } from '@/realtime/records';

/** Tells the menu beside the messages which job its room is about. */
@Injectable({ providedIn: 'root' })
export class DeliveryOrderEventService {
  private readonly selectDeliveryOrder = new Subject<RealtimeDeliveryOrder>();

  publishSelectDeliveryOrder = (job: RealtimeDeliveryOrder) => this.selectDeliveryOrder.next(job);
  getSelectDeliveryOrderObservable = () => this.selectDeliveryOrder.asObservable();
}
