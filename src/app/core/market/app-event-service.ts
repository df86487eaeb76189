import { HttpClient } from '@angular/common/http';
import { Injectable, inject } from '@angular/core';
import { Observable } from 'rxjs';

import { api } from '@/core/http/api';
import { Id, Paged } from '@/core/records/common';

/** A sign that a customer is about to buy; the shop's owner sees them in a list. */
export interface AppEvent {
  id?: Id;
  category: 'call_purchase' | 'question_purchase' | 'order_purchase' | 'delivery_purchase' | 'grab_purchase';
  shop_id: Id;
  /** Empty for a guest. */
  user_id?: Id | null;
  user_name?: string;
  device_token?: string;
  shop_name?: string;
  created_at?: string;
  /** Whether the customer accepts vouchers. */
  user_is_coupon?: boolean;
}

@Injectable({ providedIn: 'root' })
export class AppEventService {
  private readonly http = inject(HttpClient);

  getAll(params: Record<string, string | number | boolean> = {}): Observable<Paged<AppEvent>> {
    return this.http.get<Paged<AppEvent>>(api`/app-events`, { params });
  }

  getById(id: Id): Observable<AppEvent> {
    return this.http.get<AppEvent>(api`/app-events/${id}`);
  }

  add(event: AppEvent): Observable<AppEvent> {
    return this.http.post<AppEvent>(api`/app-events`, event);
  }

  update(event: AppEvent & { id: Id }): Observable<AppEvent> {
    return this.http.put<AppEvent>(api`/app-events/${event.id}`, event);
  }

  delete(id: Id): Observable<unknown> {
    return this.http.delete(api`/app-events/${id}`);
  }
}
