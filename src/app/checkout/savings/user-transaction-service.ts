import { HttpClient } from '@angular/common/http';
import { Injectable, inject } from '@angular/core';
import { map } from 'rxjs';

import { Params, api } from '@/core/http/api';
import { Id, Paged } from '@/core/records/common';

/** Points that came or went. */
export interface UserTransaction {
  id: Id;
  /** Translation keys. */
  user_transaction_category_name: string;
  status_name: string;
  status: string;
  shop?: { name?: string } | null;
  point?: number;
  /** Shown as it comes. */
  created_at: string;
}

@Injectable({ providedIn: 'root' })
export class UserTransactionService {
  private readonly http = inject(HttpClient);

  getAllMass = (params: Params) =>
    this.http
      .get<Paged<UserTransaction>>(api`/user-transactions-mass`, { params })
      .pipe(map(({ data, total }) => ({ userTransactions: data, total })));

  getPointAndOrderTotal = () => this.http.get<unknown>(api`/point-and-order-total`);
  getAll = (params: Params = {}) => this.http.get<unknown>(api`/user-transactions`, { params });
  getById = (id: Id) => this.http.get<UserTransaction>(api`/user-transactions/${id}`);
  add = (transaction: Partial<UserTransaction>) => this.http.post(api`/user-transactions`, transaction);
  update = (transaction: Pick<UserTransaction, 'id'>) =>
    this.http.put(api`/user-transactions/${transaction.id}`, transaction);
  cancel = (transaction: Pick<UserTransaction, 'id'>) =>
    this.http.put(api`/user-transactions-cancel/${transaction.id}`, transaction);
  delete = (id: Id) => this.http.delete(api`/user-transactions/${id}`);
}
