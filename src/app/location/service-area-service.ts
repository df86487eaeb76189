import { HttpClient } from '@angular/common/http';
import { Injectable, inject } from '@angular/core';

import { api } from '@/core/http/api';
import { withLists } from '@/core/records/lists';
import { ServiceArea, ServiceAreaGroup } from '@/core/records/service-area';

export interface ServiceAreaLocation {
  city?: string;
  country?: string;
  timezone?: string;
  calling_code?: string;
  currency?: string;
}

@Injectable({ providedIn: 'root' })
export class ServiceAreaService {
  private readonly http = inject(HttpClient);

  getByLocation = (lat: number | string, lng: number | string) =>
    this.http.get<ServiceAreaLocation>(api`/service-areas-location`, { params: { lat, lng } });
  serviceAreaInfo = (params: Record<string, string> = {}) =>
    this.http
      .get<Record<'countries' | 'cities' | 'streets', ServiceArea[]>>(api`/service-areas-info`, { params })
      .pipe(withLists('countries', 'cities', 'streets'));
  parentServiceAreas = (params: Record<string, string>) =>
    this.http.get<ServiceArea[]>(api`/service-areas-parent`, { params });
  getByCity = (city: string) => this.http.get<ServiceArea>(api`/service-areas/cities/${city}`);
  getPublic = () => this.http.get<ServiceAreaGroup[]>(api`/service-areas-public`);
}
