import { HttpClient } from '@angular/common/http';
import { Injectable, inject } from '@angular/core';
import { Observable } from 'rxjs';

import { Id } from '../records/common';
import { api } from './api';

export interface BugReport {
  /** The name of what failed. */
  category: string;
  description: string;
  /** Empty when there is none yet. */
  order_id?: Id;
}

/** Where screens and sync services report what the user can't mend. */
@Injectable({ providedIn: 'root' })
export class BugReportService {
  private readonly http = inject(HttpClient);

  add(report: BugReport): Observable<unknown> {
    return this.http.post(api`/bug-reports`, report);
  }
}

/** The error as JSON, with its fields named here: `JSON.stringify` leaves them out. */
export function errorText(error: unknown): string {
  if (!(error instanceof Error)) return JSON.stringify(error) ?? 'undefined';
  const { name, message, code, stack } = error as Error & { code?: unknown };
  return JSON.stringify({ name, message, code, stack });
}
