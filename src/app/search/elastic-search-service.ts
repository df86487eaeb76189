import { HttpClient } from '@angular/common/http';
import { Injectable, inject } from '@angular/core';

import { api } from '@/core/http/api';
import { Id, Locale } from '@/core/records/common';

/** Where and how the app asks the search index for suggestions. */
export interface AutocompleteSetup {
  /** Holds ":index". */
  search_url: string;
  /** JSON text with ":text", ":min_score" and sometimes ":index". */
  search_query: string;
  search_token: string;
  locale_min_score: PerLanguage<number>;
  indexes: PerLanguage<string>;
}

export type PerLanguage<T> = Partial<Record<Locale, T>>;

/** How to ask the search index for suggestions. `SearchCompleteService` then asks it. */
@Injectable({ providedIn: 'root' })
export class ElasticSearchService {
  private readonly http = inject(HttpClient);

  getAutocomplete = (place: { lat: number; lng: number; search_text?: string }) =>
    this.http.post<AutocompleteSetup>(api`/elastic-search/autocomplete`, place);

  getAutocompleteShops = (position: { lat: number; lng: number }) =>
    this.http.post<AutocompleteSetup>(api`/elastic-search/autocomplete/shops`, position);

  getAutocompleteShopProducts = (shopId: Id, body = {}) =>
    this.http.post<AutocompleteSetup>(api`/elastic-search/autocomplete/shops/${shopId}/products`, body);
}
