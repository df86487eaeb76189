import { HttpClient } from '@angular/common/http';
import { Injectable, inject } from '@angular/core';
import { Observable } from 'rxjs';

import { api } from '@/core/http/api';
import { Id, TranslationRow } from '@/core/records/common';

export interface TranslationSource {
  column: string;
  text: string;
}

type Translations = Pick<TranslationRow, 'en' | 'vi' | 'ja' | 'zh' | 'th'>;

/** Machine translation. The backend takes the target language from the request's headers. */
@Injectable({ providedIn: 'root' })
export class GoogleTranslateService {
  private readonly http = inject(HttpClient);

  translateShopComment(id: Id, body: { source_text: string }): Observable<{ translated_text: string }> {
    return this.http.post<{ translated_text: string }>(api`/translate/shop-comments/${id}`, body);
  }

  translate(body: { source_text: string }): Observable<{ translated_text: string }> {
    return this.http.post<{ translated_text: string }>(api`/translate`, body);
  }

  /** Every source into all five languages, by column. */
  translateMulti(body: { sources: TranslationSource[] }): Observable<Record<string, Translations>> {
    return this.http.post<Record<string, Translations>>(api`/translate-multi`, body);
  }

  makeSources(record: object, columns: string[]): TranslationSource[] {
    const texts = record as Record<string, unknown>;
    return columns.filter((column) => texts[column]).map((column) => ({ column, text: String(texts[column]) }));
  }
}
