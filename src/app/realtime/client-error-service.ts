import { HttpClient } from '@angular/common/http';
import { Injectable, inject } from '@angular/core';
import { Observable } from 'rxjs';

import { api } from '@/core/http/api';

export interface ClientError {
  message?: string;
  name?: string;
  code?: string;
  stack?: string;
}

@Injectable({ providedIn: 'root' })
export class ClientErrorService {
  private readonly http = inject(HttpClient);

  add(error: ClientError): Observable<unknown> {
    return this.http.post(api`/client-errors`, error);
  }
}
