import { HttpClient } from '@angular/common/http';
import { Injectable, inject } from '@angular/core';

import { Params, api } from '../http/api';
import { Id, Paged } from '../records/common';

/** An announcement of the operator. */
export interface Notice {
  id: Id;
  title: string;
  created_at: string;
  /** For owners, for customers ("user"), or for everyone. */
  category?: string;
  /** Markup. */
  description?: string;
}

@Injectable({ providedIn: 'root' })
export class NoticeService {
  private readonly http = inject(HttpClient);

  getAllMass = (params: Params) => this.http.get<Paged<Notice>>(api`/notices-mass`, { params });
  getOwnerNotices = (params: Params) => this.http.get<Paged<Notice>>(api`/notices-owner`, { params });
  getUserNotices = (params: Params) => this.http.get<Paged<Notice>>(api`/notices-user`, { params });
  getAll = (params: Params) => this.http.get<Notice[]>(api`/notices`, { params });
  getById = (id: Id) => this.http.get<Notice>(api`/notices/${id}`);
  add = (notice: Partial<Notice>) => this.http.post(api`/notices`, notice);
  update = (notice: Partial<Notice> & { id: Id }) => this.http.put(api`/notices/${notice.id}`, notice);
  delete = (id: Id) => this.http.delete(api`/notices/${id}`);
}
