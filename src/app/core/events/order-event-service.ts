import { Injectable } from '@angular/core';
import { Observable, Subject } from 'rxjs';

import { Order } from '@/core/records/order';

/** Tells the order tab and the conversation room what happened. Only those who listen already hear it. */
@Injectable({ providedIn: 'root' })
export class OrderEventService {
  private readonly orderSegChange = new Subject<string>();
  private readonly selectOrder = new Subject<Order>();
  private readonly mustOrderStatusChange = new Subject<unknown>();

  private unheardSeg = '';

  publishOrderSegChange(segment: string): void {
    this.unheardSeg = this.orderSegChange.observed ? '' : segment;
    this.orderSegChange.next(segment);
  }

  /** What was published before the order tab was there; empty when read again. */
  takeOrderSeg(): string {
    const segment = this.unheardSeg;
    this.unheardSeg = '';
    return segment;
  }

  getOrderSegChangeObservable(): Observable<string> {
    return this.orderSegChange.asObservable();
  }

  publishSelectOrder(order: Order): void {
    this.selectOrder.next(order);
  }

  getSelectOrderObservable(): Observable<Order> {
    return this.selectOrder.asObservable();
  }

  publishMustOrderStatusChange(value: unknown): void {
    this.mustOrderStatusChange.next(value);
  }

  getMustOrderStatusChangeObservable(): Observable<unknown> {
    return this.mustOrderStatusChange.asObservable();
  }
}
