import { HttpClient } from '@angular/common/http';
import { Injectable, inject } from '@angular/core';

import { api } from '@/core/http/api';

@Injectable({ providedIn: 'root' })
export class TrackingViewService {
  private readonly http = inject(HttpClient);

  /** Counts a visit; nobody reads the answer. */
  storeView = (type: string, body: object) => this.http.post(api`/tracking-views-store-view/${type}`, body);
}
