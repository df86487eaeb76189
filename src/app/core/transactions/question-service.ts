import { HttpClient } from '@angular/common/http';
import { Injectable, inject } from '@angular/core';

import { Params, answered, api } from '../http/api';
import { Id, Paged } from '../records/common';
import { Question } from '../records/order';
import { sameId } from '../records/same-id';
import { UserCache } from './user-cache';

export interface QuestionCheckoutInfo {
  owner_id: Id;
  owner_name: string;
  owner_avatar_url: string;
  shop_name: string;
  shop_description: string;
  is_delay: boolean;
  no_partner: boolean;
  no_sale: boolean;
}

/** Customers' inquiries before they order. */
@Injectable({ providedIn: 'root' })
export class QuestionService {
  private readonly cache = inject(UserCache);
  private readonly http = inject(HttpClient);

  setUserProcessQuestionsCache = (questions: unknown[]) => this.cache.set('user_process_questions', questions);
  getUserProcessQuestionsCache = <T>() => this.cache.get<T>('user_process_questions');
  setShopOwnerProcessQuestionsCache = (questions: unknown[]) =>
    this.cache.set('shop_owner_process_questions', questions);
  getShopOwnerProcessQuestionsCache = <T>() => this.cache.get<T>('shop_owner_process_questions');

  placeQuestion = (question: object) => this.http.post<Question>(api`/questions/place-order`, question, answered());
  placeQuestionNotification = (question: { id?: Id }, record: object, how = {}) =>
    this.http.post<{ id: Id; shop_id: Id }>(api`/questions/place-order-notification/${question.id!}`, record, how);
  questionChangeStatus = (question: { id?: Id }, record: object, how = answered()) =>
    this.http.put<Question>(api`/questions/${question.id!}/change-status`, record, how);
  shopInfoForCheckout = (shopId: Id) =>
    this.http.get<QuestionCheckoutInfo>(api`/questions/shops/${shopId}/checkout-info`);
  getById = (id: Id, how = {}) => this.http.get<Question>(api`/questions/${id}`, how);
  updateReplyTime = (question: { id?: Id }) =>
    this.http.put<{ reply_time: number }>(api`/questions/${question.id!}/reply-time`, {});

  getAll = (params: Params) => this.http.get<Paged<Question>>(api`/questions`, { params });
  add = (question: object) => this.http.post<Question>(api`/questions`, question);
  update = (question: { id?: Id }) => this.http.put<Question>(api`/questions/${question.id!}`, question);
  delete = (id: Id) => this.http.delete(api`/questions/${id}`);

  getStatusMessage(question: Question, user: { id?: Id }): string {
    const isTheirs = sameId(question.user_id, user.id) || sameId(question.shop?.user_id, user.id);
    return question.status === 2 && isTheirs ? '문의를 종료하겠습니다' : '';
  }
}
