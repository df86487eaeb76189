import { HttpClient } from '@angular/common/http';
import { Injectable, inject } from '@angular/core';

import { Params, api } from '@/core/http/api';
import { Id } from '@/core/records/common';

/** A place that the backend found for a text. */
export interface PlaceAddress {
  id: Id;
  description: string;
  /** The short form of the address. */
  main_text: string;
  lat: number;
  lng: number;
}

@Injectable({ providedIn: 'root' })
export class GooglePlaceService {
  private readonly http = inject(HttpClient);

  getPlaceAddresses = (params: Params) => this.http.get<PlaceAddress[]>(api`/place/addresses`, { params });
}
