import { HttpClient } from '@angular/common/http';
import { Injectable, inject } from '@angular/core';
import { Observable } from 'rxjs';

import { api } from '../http/api';

export interface AppInfo {
  version?: string;
  is_app_review?: boolean;
}

@Injectable({ providedIn: 'root' })
export class AppInfoService {
  private readonly http = inject(HttpClient);

  getAppInfo(params: { platform: string }): Observable<AppInfo> {
    return this.http.get<AppInfo>(api`/app-infos/tovelo`, { params });
  }
}
