import { HttpClient } from '@angular/common/http';
import { Injectable, inject } from '@angular/core';

import { Params, answered, api } from '@/core/http/api';
import { Id, Paged } from '@/core/records/common';

import { Reader } from './reader';
import { ShopComment, ShopCommentBody, ShopCommentInfo } from './records';

@Injectable({ providedIn: 'root' })
export class ShopCommentService {
  private readonly http = inject(HttpClient);

  constructor() {
    // Loads the user before the first review, or those that only they may read would flash as withheld.
    inject(Reader);
  }

  addComment = (comment: ShopCommentBody) => this.http.post<ShopComment>(api`/shop-comments`, comment, answered());
  updateComment = (id: Id, comment: ShopCommentBody) =>
    this.http.put<ShopComment>(api`/shop-comments/${id}`, comment, answered());
  /** What the editor begins with; the id of a review that isn't written yet is "new". */
  edit = (shopId: Id, id: Id, params: { order_id: Id; parent_id: Id }) =>
    this.http.get<ShopComment>(api`/shops/${shopId}/shop-comments/${id}/edit`, { params });
  /** Pins a review, or unpins it. */
  updatePin = ({ id }: ShopComment) => this.http.put(api`/shop-comments/${id!}/pin`, {});

  getByIdDisplay = (id: Id) => this.http.get<ShopComment>(api`/shop-comments-display/${id}`);
  getByIdSimpleDisplay = (id: Id) => this.http.get<ShopComment>(api`/shop-comments-simple-display/${id}`);
  getRecommendShopComment = (params: Params) =>
    this.http.get<Paged<ShopComment>>(api`/recommend-shop-comments`, { params });
  getUserReviews = (userId: Id, params: Params) =>
    this.http.get<Paged<ShopComment>>(api`/users/${userId}/reviews`, { params });
  getShopReviews = (shopId: Id, params: Params) =>
    this.http.get<Paged<ShopComment> & { has_next_page?: boolean }>(api`/shops/${shopId}/reviews`, { params });
  getMyReviews = (params: Params) => this.http.get<Paged<ShopComment>>(api`/my-reviews`, { params });
  getShopCommentInfo = (shopId: Id) => this.http.get<ShopCommentInfo>(api`/shops/${shopId}/shop-comment-info`);
  getMyShopsSelectedOptionCount = (params: Params) =>
    this.http.get<unknown>(api`/shops/my-shops/selected-option-count`, { params });
}
