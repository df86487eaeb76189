import { HttpClient } from '@angular/common/http';
import { Injectable, inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { map } from 'rxjs';

import { Params, api } from '@/core/http/api';
import { Paged } from '@/core/records/common';

import { PeriodEvent, periodEventChart } from './period-event-chart';
import { OrderedItem, ShopStatistics } from './shop-statistics';

/** How the shops do, as the backend counts it. */
@Injectable({ providedIn: 'root' })
export class ShopStatisticsService {
  private readonly http = inject(HttpClient);
  private readonly translate = inject(TranslateService);

  getAll = (params: Params) => this.http.get<ShopStatistics>(api`/shop-statistics/index`, { params });
  getDashboard = (params: Params) => this.http.get(api`/shop-statistics/dashboard`, { params });
  getLikeCount = (params: Params) => this.http.get(api`/shop-statistics/like-count`, { params });
  getTransactionsCount = (params: Params) => this.http.get(api`/shop-statistics/transactions-count`, { params });
  getPeriodEvent = (params: Params) => this.http.get<PeriodEvent>(api`/shop-statistics/period-event`, { params });
  getOrderSales = (params: Params) => this.http.get(api`/shop-statistics/order-sales`, { params });
  getPeriodEventChartData = (params: Params) =>
    this.getPeriodEvent(params).pipe(
      map((event) => periodEventChart(event, (key) => this.translate.instant(key) as string)),
    );
  orderItems = (params: Params) => this.http.get<Paged<OrderedItem>>(api`/shop-statistics/order-items`, { params });
}
