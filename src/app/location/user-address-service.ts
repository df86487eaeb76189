import { HttpClient } from '@angular/common/http';
import { Injectable, inject } from '@angular/core';

import { Params, answered, api } from '@/core/http/api';
import { Id, Paged } from '@/core/records/common';
import { UserAddress } from '@/core/records/user-address';

@Injectable({ providedIn: 'root' })
export class UserAddressService {
  private readonly http = inject(HttpClient);

  getAll = (params: Params) => this.http.get<Paged<UserAddress>>(api`/user-addresses`, { params });
  getById = (id: Id) => this.http.get<UserAddress>(api`/user-addresses/${id}`);
  add = (address: UserAddress) => this.http.post<UserAddress>(api`/user-addresses`, address, answered());
  update = (id: Id, address: UserAddress) =>
    this.http.put<UserAddress>(api`/user-addresses/${id}`, address, answered());
  delete = (id: Id) => this.http.delete(api`/user-addresses/${id}`);
}
