import { HttpBackend, HttpClient } from '@angular/common/http';
import { Injectable, inject } from '@angular/core';
import { Observable, map } from 'rxjs';

import { Id } from '@/core/records/common';

export interface AutocompleteHit {
  _source: {
    word: string;
    /** 1 for a word, 2 for a shop. */
    type?: number;
    thumb_url?: string;
    shop_id?: Id;
    price?: number;
    currency?: string;
  };
}

/** Asks the search index, which lies outside the backend: none of the app's headers go there. */
@Injectable({ providedIn: 'root' })
export class SearchCompleteService {
  private readonly http = new HttpClient(inject(HttpBackend));

  getResults = (url: string, token: string, body: unknown): Observable<AutocompleteHit[]> =>
    this.http
      .post<{ hits?: { hits?: AutocompleteHit[] } }>(url, body, {
        headers: { Accept: 'application/json', Authorization: `ApiKey ${token}` },
      })
      .pipe(
        map(({ hits }) =>
          // Some indexes keep numbers as text.
          (hits?.hits ?? []).map(({ _source }) => ({ _source: { ..._source, type: Number(_source.type) } })),
        ),
      );
}
