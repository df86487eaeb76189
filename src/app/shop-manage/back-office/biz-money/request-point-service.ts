import { HttpClient } from '@angular/common/http';
import { Injectable, inject } from '@angular/core';
import { Observable, Subject } from 'rxjs';

import { Params, answered, api } from '@/core/http/api';
import { CodeGroupOption } from '@/core/records/code-group';
import { Id, Paged } from '@/core/records/common';
import { withLists } from '@/core/records/lists';
import { RequestPoint } from '@/core/records/request-point';
import { Shop } from '@/core/records/shop';

/** A request with what its page offers; amounts and accounts by currency. */
export interface RequestPointEdit {
  request_point: RequestPoint;
  currency_options: CodeGroupOption[];
  myshops: Partial<Shop>[];
  price_options: Partial<Record<string, number[]>>;
  bank_accounts: Partial<Record<string, string>>;
}

export type ChargeSums = Required<Pick<RequestPoint, 'grand_total' | 'credit_point'>>;

/** Requests to buy biz money. Each action answers the request as it is stored then. */
@Injectable({ providedIn: 'root' })
export class RequestPointService {
  private readonly http = inject(HttpClient);

  /** Something may have changed without an answer: the list loads again on return. */
  init = false;

  getAllMass = (params: Params) => this.http.get<Paged<RequestPoint>>(api`/request-points-mass`, { params });
  getAll = () => this.http.get<RequestPoint[]>(api`/request-points`);
  getById = (id: Id) => this.http.get<RequestPoint>(api`/request-points/${id}`);
  create = (params: Params) =>
    this.http
      .get<RequestPointEdit>(api`/request-points/create`, { params })
      .pipe(withLists('myshops', 'currency_options'));
  changePrice = (shopId: Id, price: object) =>
    this.http.post<ChargeSums>(api`/request-points/shops/${shopId}/change-price`, price);
  edit = (id: Id, params: Params = {}) =>
    this.http
      .get<RequestPointEdit>(api`/request-points/${id}/edit`, { params })
      .pipe(withLists('myshops', 'currency_options'));
  update = (one: RequestPoint) => this.http.put<RequestPoint>(api`/request-points/${one.id!}`, one);
  requestCancel = (one: RequestPoint) =>
    this.http.put<RequestPoint>(api`/request-points-request-cancel/${one.id!}`, one, answered());
  approve = (one: RequestPoint) =>
    this.http.put<RequestPoint>(api`/request-points-approve/${one.id!}`, one, answered());
  temporaryApprove = (one: RequestPoint) =>
    this.http.put<RequestPoint>(api`/request-points-temporary-approve/${one.id!}`, one, answered());
  approveCancel = (one: RequestPoint) =>
    this.http.put<RequestPoint>(api`/request-points-approve-cancel/${one.id!}`, one, answered());
  delete = (id: Id) => this.http.delete(api`/request-points/${id}`);
  add = (one: object) => this.http.post<RequestPoint>(api`/request-points`, one, answered());
}

/** Tells open pages what became of a request. */
@Injectable({ providedIn: 'root' })
export class RequestPointEventService {
  private readonly added = new Subject<RequestPoint>();
  private readonly updated = new Subject<RequestPoint>();

  publishRequestPointAdded = (request: RequestPoint) => this.added.next(request);
  publishRequestPointUpdated = (request: RequestPoint) => this.updated.next(request);

  getRequestPointAddedObservable = (): Observable<RequestPoint> => this.added.asObservable();
  getRequestPointUpdatedObservable = (): Observable<RequestPoint> => this.updated.asObservable();
}
