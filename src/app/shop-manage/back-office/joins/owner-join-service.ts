import { HttpClient } from '@angular/common/http';
import { Injectable, inject } from '@angular/core';
import { Subject, map } from 'rxjs';

import { Params, api } from '@/core/http/api';
import { Id, Paged } from '@/core/records/common';
import { UploadFile } from '@/shared/upload/upload-file';

/** Somebody's application to open a shop here. */
export class OwnerJoin {
  id?: Id;
  owner_name?: string;
  owner_calling_code?: string;
  owner_telephone?: string;
  messenger_type = 'kakaotalk';
  messenger_id?: string;
  busy_number?: string;
  city_text?: string;
  shop_name?: string;
  shop_calling_code?: string;
  shop_telephone?: string;
  address?: string;
  lat?: number | string | null;
  lng?: number | string | null;
  is_delivery = true;
  /** The licence and the hygiene certificate. */
  files: UploadFile[] = [];
  /** It can be changed while it is in "reception"; the operator leads it to "processing", "completed" or "rejected". */
  status = 'reception';

  // Only the backend fills these.
  status_name?: string;
  user_name?: string;
  process_user_name?: string;
  created_at?: string;
  updated_at?: string;
}

@Injectable({ providedIn: 'root' })
export class OwnerJoinService {
  private readonly http = inject(HttpClient);

  /** An application was changed: the list loads again on return. */
  init = false;
  /** Tells open pages that an application was changed from here. */
  readonly changed = new Subject<void>();

  getAllMass = (params: Params) =>
    this.http
      .get<Paged<OwnerJoin>>(api`/owner-joins-mass`, { params })
      .pipe(map(({ data, total }) => ({ total, ownerJoins: data })));
  getAll = () => this.http.get<OwnerJoin[]>(api`/owner-joins`);
  /** Without an `id` in the answer there is no such application. */
  getById = (id: Id) => this.http.get<OwnerJoin>(api`/owner-joins/${id}`);
  add = (join: OwnerJoin) => this.http.post(api`/owner-joins`, join);
  update = (join: OwnerJoin) => this.http.put(api`/owner-joins/${join.id!}`, join);
  delete = (id: Id) => this.http.delete(api`/owner-joins/${id}`);
  changeStatus = (id: Id, status: string) => this.http.put(api`/owner-joins/${id}/status/${status}`, status);
}
