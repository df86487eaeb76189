import { HttpClient } from '@angular/common/http';
import { Injectable, inject } from '@angular/core';

import { AppContact } from '@/account/settings/contact-service';
import { Params, api } from '@/core/http/api';
import { Id } from '@/core/records/common';
import { withLists } from '@/core/records/lists';

import { ManagedShop } from './manage-shop-item';

/** The data of the owner's home page. */
export interface OwnerDashboard {
  notices: { id: Id; title: string; updated_at: string }[];
  app_contacts: AppContact[];
  shops: ManagedShop[];
  /** The request for a shop, of somebody who has none yet. */
  shop_task?: { id?: Id; status?: string } | null;
}

@Injectable({ providedIn: 'root' })
export class DashboardService {
  private readonly http = inject(HttpClient);

  getDashboardOwner = (params: Params) =>
    this.http
      .get<OwnerDashboard>(api`/dashboard/owner`, { params })
      .pipe(withLists('app_contacts', 'notices', 'shops'));
  getDashboardManager = (params: Params) => this.http.get<unknown>(api`/dashboard/manager`, { params });
}
