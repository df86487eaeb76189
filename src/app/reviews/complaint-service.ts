import { HttpClient } from '@angular/common/http';
import { Injectable, inject } from '@angular/core';
import { map } from 'rxjs';

import { Params, api } from '@/core/http/api';
import { Id, Paged } from '@/core/records/common';

import { Complaint } from './records';

@Injectable({ providedIn: 'root' })
export class ComplaintService {
  private readonly http = inject(HttpClient);

  add = (complaint: Complaint) => this.http.post(api`/complaints`, complaint);
  update = (complaint: Complaint) => this.http.put(api`/complaints/${complaint.id!}`, complaint);
  delete = (id: Id) => this.http.delete(api`/complaints/${id}`);
  getAllMass = (params: Params) =>
    this.http
      .get<Paged<Complaint>>(api`/complaints-mass`, { params })
      .pipe(map(({ total, data }) => ({ total, complaints: data })));
  getAll = () => this.http.get<Complaint[]>(api`/complaints`);
  getById = (id: Id) => this.http.get<Complaint>(api`/complaints/${id}`);
}
