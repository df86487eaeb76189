import { HttpClient } from '@angular/common/http';
import { Injectable, inject } from '@angular/core';

import { api } from '@/core/http/api';
import { Id, Paged } from '@/core/records/common';

import { OfficeQuery } from '../office-list';

/** A movement of a shop's biz money. */
export interface ShopTransaction {
  id?: Id;
  status?: string;
  shop?: { name?: string } | null;
  category?: string;
  point?: number;
  note?: string | null;
  created_at?: string;
  histories?: BalanceHistory[];
}

export interface BalanceHistory {
  before_shop_point: number;
  /** Negative for a deduction. */
  change_shop_point: number;
  final_shop_point: number;
  created_at: string;
}

@Injectable({ providedIn: 'root' })
export class ShopTransactionService {
  private readonly http = inject(HttpClient);

  getAllMass = (query: OfficeQuery) =>
    this.http.get<Paged<ShopTransaction>>(api`/shop-transactions-mass`, { params: { ...query } });
  getAll = () => this.http.get<ShopTransaction[]>(api`/shop-transactions`);
  getById = (id: Id) => this.http.get<ShopTransaction>(api`/shop-transactions/${id}`);
  update = (one: ShopTransaction) => this.http.put<ShopTransaction>(api`/shop-transactions/${one.id!}`, one);
  cancel = (one: ShopTransaction) => this.http.put<ShopTransaction>(api`/shop-transactions-cancel/${one.id!}`, one);
  delete = (id: Id) => this.http.delete(api`/shop-transactions/${id}`);
  add = (one: ShopTransaction) => this.http.post<ShopTransaction>(api`/shop-transactions`, one);
}
