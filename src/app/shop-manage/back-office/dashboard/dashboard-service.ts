import { HttpClient } from '@angular/common/http';
import { Injectable, inject } from '@angular/core';

import { AppContact } from '@/account/settings/contact-service';
import { Params, api } from '@/core/http/api';
import { Id } from '@/core/records/common';

import { ManagedShop } from './manage-shop-item';

/** What an owner finds on coming home. */
export interface OwnerDashboard {
  notices: { id: Id; title: string; updated_at: string }[];
  app_contacts: AppContact[];
  shops: ManagedShop[];
  /** What somebody without a shop has asked for. */
  shop_task?: { id?: Id; status?: string } | null;
}

@Injectable({ providedIn: 'root' })
export class DashboardService {
  private readonly http = inject(HttpClient);

  getDashboardOwner = (params: Params) => this.http.get<OwnerDashboard>(api`/dashboard/owner`, { params });
  getDashboardManager = (params: Params) => this.http.get<unknown>(api`/dashboard/manager`, { params });
}
