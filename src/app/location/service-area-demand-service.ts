import { HttpClient } from '@angular/common/http';
import { Injectable, inject } from '@angular/core';

import { api } from '@/core/http/api';
import { Id, Paged } from '@/core/records/common';

/** Where somebody wishes the service came. */
export interface ServiceAreaDemand {
  id?: Id;
  message: string;
}

@Injectable({ providedIn: 'root' })
export class ServiceAreaDemandService {
  private readonly http = inject(HttpClient);

  getAll = (params: Record<string, string>) =>
    this.http.get<Paged<ServiceAreaDemand>>(api`/service-area-demands`, { params });
  getById = (id: Id) => this.http.get<ServiceAreaDemand>(api`/service-area-demands/${id}`);
  add = (demand: ServiceAreaDemand) => this.http.post(api`/service-area-demands`, demand);
  update = (id: Id, demand: ServiceAreaDemand) => this.http.put(api`/service-area-demands/${id}`, demand);
  delete = (id: Id) => this.http.delete(api`/service-area-demands/${id}`);
}
