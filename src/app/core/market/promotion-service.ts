import { HttpClient } from '@angular/common/http';
import { Injectable, inject } from '@angular/core';
import { map } from 'rxjs';

import { Params, api } from '../http/api';
import { Id, Paged, RecordFile } from '../records/common';

/** An article of the operator; people know it as an event. */
export interface Promotion {
  id: Id;
  title: string;
  created_at: string;
  thumb_url?: string;
  files?: RecordFile[];
  /** Markup, whose buttons name a `PromotionButton`. */
  description?: string;
}

export interface PromotionButton {
  id: Id;
  type: 'action' | 'app-link' | 'site-link';
  navigate_path?: string;
  toast_confirm?: string;
  alert_type?: 'confirm' | 'prompt' | '';
  alert_title?: string;
  alert_desc?: string;
  prompt_placeholder?: string;
}

@Injectable({ providedIn: 'root' })
export class PromotionService {
  private readonly http = inject(HttpClient);

  getAllMass = (params: Params) =>
    this.http
      .get<Paged<Promotion>>(api`/promotions-mass`, { params })
      .pipe(map(({ total, data }) => ({ total, promotions: data })));
  getAll = (params: Params) => this.http.get<Paged<Promotion>>(api`/promotions`, { params });
  getById = (id: Id, params: Params) => this.http.get<Promotion>(api`/promotions/${id}`, { params });
  add = (promotion: Partial<Promotion>) => this.http.post(api`/promotions`, promotion);
  update = (promotion: Partial<Promotion> & { id: Id }) => this.http.put(api`/promotions/${promotion.id}`, promotion);
  delete = (id: Id) => this.http.delete(api`/promotions/${id}`);
  getPromotionDescButtonById = (id: Id, buttonId: Id) =>
    this.http.get<{ promotion_desc_button?: PromotionButton }>(api`/promotions/${id}/desc-buttons/${buttonId}`);
  promotionDescButtonAction = (id: Id, buttonId: Id, body: { prompt_value?: string }) =>
    this.http.post(api`/promotions/${id}/desc-buttons/${buttonId}/action`, body);
}
