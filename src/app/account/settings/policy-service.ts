import { HttpClient } from '@angular/common/http';
import { Injectable, inject } from '@angular/core';

import { api } from '@/core/http/api';

/** The operator's legal texts, as markup. */
@Injectable({ providedIn: 'root' })
export class PolicyService {
  private readonly http = inject(HttpClient);

  getPrivacy = () => this.http.get<string>(api`/policies/privacy`);
  getTerms = () => this.http.get<string>(api`/policies/terms`);
  getLocation = () => this.http.get<string>(api`/policies/location`);
  getBiz = () => this.http.get<string>(api`/policies/biz`);
}
