import { HttpClient } from '@angular/common/http';
import { Injectable, inject } from '@angular/core';

import { Params, api } from '@/core/http/api';
import { Id } from '@/core/records/common';
import { withLists } from '@/core/records/lists';
import { AgencyArea } from '@/core/records/shop-area';

/** Where delivery agencies work. */
@Injectable({ providedIn: 'root' })
export class AgencyAreaService {
  private readonly http = inject(HttpClient);

  getAllMass = (params: Params = {}) => this.http.get<AgencyArea[]>(api`/agency-areas-mass`, { params });
  getById = (id: Id) => this.http.get<AgencyArea>(api`/agency-areas/${id}`);
  add = (area: AgencyArea) => this.http.post<AgencyArea>(api`/agency-areas`, area);
  update = (id: Id, area: AgencyArea) => this.http.put<AgencyArea>(api`/agency-areas/${id}`, area);
  delete = (id: Id) => this.http.delete(api`/agency-areas/${id}`);
  getAgencyAreasByAgencyId = (agencyId: Id, params: Params = {}) =>
    this.http.get<AgencyArea[]>(api`/agency-areas/agencies/${agencyId}`, { params });
  /** Those that this shop may use. */
  getShopAgencyArea = (shopId: Id, params: Params = {}) =>
    this.http
      .get<{ agency_areas: AgencyArea[] }>(api`/agency-areas/shops/${shopId}`, { params })
      .pipe(withLists('agency_areas'));
  getAgencyAreaUseShops = (id: Id) => this.http.get(api`/agency-areas/${id}/use-shops`);
}
