import { HttpClient } from '@angular/common/http';
import { Injectable, inject } from '@angular/core';
import { Observable } from 'rxjs';

import { api } from '@/core/http/api';
import { CodeGroupOption } from '@/core/records/code-group';
import { Id } from '@/core/records/common';

export interface CodeGroup {
  id?: Id;
  name?: string;
  [field: string]: unknown;
}

/** The option lists that the backend owns: calling codes, payment methods, reasons to cancel … */
@Injectable({ providedIn: 'root' })
export class CodeGroupService {
  private readonly http = inject(HttpClient);

  getCodeGroupsById(id: string): Observable<CodeGroupOption[]> {
    return this.http.get<CodeGroupOption[]>(api`/code-groups-by-id/${id}`);
  }

  /** Several groups by their ids. One that the backend doesn't know is absent from the answer. */
  getCodeGroupsByIdMulti(ids: string[]): Observable<Partial<Record<string, CodeGroupOption[]>>> {
    const params = { group_ids: ids.join(',') };
    return this.http.get<Record<string, CodeGroupOption[]>>(api`/code-groups-by-id-multi`, { params });
  }

  getDeliveryTypes(params: { shop_id: Id }): Observable<CodeGroupOption[]> {
    return this.http.get<CodeGroupOption[]>(api`/code-groups-delivery-types`, { params });
  }

  getPaymentMethods(): Observable<CodeGroupOption[]> {
    return this.http.get<CodeGroupOption[]>(api`/code-groups-payment-methods`);
  }

  getAll(params: Record<string, string | number | boolean> = {}): Observable<CodeGroup[]> {
    return this.http.get<CodeGroup[]>(api`/code-groups`, { params });
  }

  getById(id: Id): Observable<CodeGroup> {
    return this.http.get<CodeGroup>(api`/code-groups/${id}`);
  }

  add(group: CodeGroup): Observable<CodeGroup> {
    return this.http.post<CodeGroup>(api`/code-groups`, group);
  }

  update(group: CodeGroup & { id: Id }): Observable<CodeGroup> {
    return this.http.put<CodeGroup>(api`/code-groups/${group.id}`, group);
  }

  delete(id: Id): Observable<unknown> {
    return this.http.delete(api`/code-groups/${id}`);
  }
}
