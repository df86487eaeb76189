import { HttpClient } from '@angular/common/http';
import { Injectable, inject } from '@angular/core';
import { Observable, Subject, map } from 'rxjs';

import { Params, api } from '@/core/http/api';
import { Id, Paged } from '@/core/records/common';
import { withLists } from '@/core/records/lists';
import { User } from '@/core/records/user';

/** Something that the operator's people have to see to. */
export interface ManageTodo {
  id?: Id;
  /** "custom" was written by hand; "inspection-word" is about a conversation. */
  type?: string;
  title?: string;
  description?: string;
  shop_id?: Id | null;
  shop_name?: string;
  user_id?: Id | null;
  user_name?: string;
  process_user_id?: Id | null;
  process_user_name?: string;
  backup_user_id?: Id | null;
  backup_user?: Partial<User>;
  /** What was done about it. */
  comment?: string;
  status?: 'reception' | 'processing' | 'completed';
  status_name?: string;
  request_user_name?: string;
  /** Where it is seen to: a page below `/shop-manage`, or a conversation. */
  redirect_path?: string;
  created_at?: string;
  updated_at?: string;
}

/** To-dos that wait, and those that somebody works on. */
export interface RunningTodos {
  reception: ManageTodo[];
  processing: ManageTodo[];
}

@Injectable({ providedIn: 'root' })
export class ManageTodoService {
  private readonly http = inject(HttpClient);

  getShopManageHistories = (shopId: Id, params: Params = {}) =>
    this.http.get<ManageTodo[]>(api`/manage-todos/shops/${shopId}/histories`, { params });
  getUserManageHistories = (userId: Id, params: Params = {}) =>
    this.http.get<ManageTodo[]>(api`/manage-todos/users/${userId}/histories`, { params });
  getAllMass = (params: Params) =>
    this.http
      .get<Paged<ManageTodo>>(api`/manage-todos-mass`, { params })
      .pipe(map(({ data, total }) => ({ total, manageTodos: data })));
  getReceptionProcessing = (params: Params = {}) =>
    this.http.get<RunningTodos>(api`/manage-todos-ing`, { params }).pipe(withLists('reception', 'processing'));
  getAll = () => this.http.get<unknown>(api`/manage-todos`);
  getById = (id: Id) => this.http.get<ManageTodo>(api`/manage-todos/${id}`);
  add = (todo: ManageTodo) => this.http.post(api`/manage-todos`, todo);
  update = (todo: ManageTodo) => this.http.put(api`/manage-todos/${todo.id!}`, todo);
  delete = (id: Id) => this.http.delete(api`/manage-todos/${id}`);
  changeStatus = (todo: ManageTodo, status: string) =>
    this.http.put(api`/manage-todos/${todo.id!}/status/${status}`, todo);
}

/** Tells open lists what became of a to-do. */
@Injectable({ providedIn: 'root' })
export class TodoEventService {
  private readonly added = new Subject<ManageTodo>();
  private readonly deleted = new Subject<ManageTodo>();
  private readonly updated = new Subject<ManageTodo>();

  publishManageTodoAdded = (todo: ManageTodo) => this.added.next(todo);
  publishManageTodoDeleted = (todo: ManageTodo) => this.deleted.next(todo);
  publishManageTodoUpdated = (todo: ManageTodo) => this.updated.next(todo);

  getManageTodoAddedObservable = (): Observable<ManageTodo> => this.added.asObservable();
  getManageTodoDeletedObservable = (): Observable<ManageTodo> => this.deleted.asObservable();
  getManageTodoUpdatedObservable = (): Observable<ManageTodo> => this.updated.asObservable();
}
