import { HttpClient } from '@angular/common/http';
import { Injectable, inject } from '@angular/core';

import { Params, api } from '@/core/http/api';

export interface SearchRankGroup {
  created_at?: string;
  /** `diff`, the change of rank, only comes with trending words. */
  data?: { keyword: string; diff?: number; score?: number }[];
}

export interface SearchWordRanks {
  trending?: SearchRankGroup;
  weekly?: SearchRankGroup;
  monthly?: SearchRankGroup;
}

@Injectable({ providedIn: 'root' })
export class SearchRankGroupService {
  private readonly http = inject(HttpClient);

  getRankings = (params: Params = {}) => this.http.get<SearchWordRanks>(api`/search-rank-groups-rankings`, { params });
  getDisplay = (params: Params = {}) => this.http.get<unknown>(api`/search-rank-groups-display`, { params });
}
