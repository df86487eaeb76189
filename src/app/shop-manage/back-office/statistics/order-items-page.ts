import { DecimalPipe } from '@angular/common';
import { ChangeDetectionStrategy, Component, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { ActivatedRoute } from '@angular/router';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { Subject, debounceTime } from 'rxjs';

import { pagedList } from '@/shared/once/paged-list';
import { PageHeader } from '@/shared/page/page-header';
import { EditorTabs } from '@/shop-manage/catalogue/fields/editor-tabs';

import { OfficeContent } from '../office-content';
import { ShopStatisticsService } from './shop-statistics-service';

const periods = [
  { id: '', text: '전체' },
  { id: 'day', text: '일간' },
  { id: 'week', text: '주간' },
  { id: 'month', text: '월간' },
];

/** What the shops' customers order most, in all or within a period. */
@Component({
  selector: 'app-order-items',
  imports: [DecimalPipe, EditorTabs, IonToolbar, OfficeContent, PageHeader],
  template: `
    <ion-header appPage="주문메뉴">
      <ion-toolbar>
        <app-editor-tabs name="period" [tabs]="periods" [(chosen)]="period" (picked)="chosen.next()" />
      </ion-toolbar>
    </ion-header>
    <ion-content look="rows" [appOfficeList]="list">
      <ng-template let-item>
        <div class="row">
          <span>
            <strong>{{ item.product?.name }}</strong>
            <small class="muted">{{ item.product?.shop?.name }}</small>
          </span>
          <strong class="end">{{ item.qty_count | number }}({{ item.qty_sum | number }})</strong>
        </div>
      </ng-template>
    </ion-content>
  `,
  styles: `
    span {
      overflow-wrap: anywhere;
    }

    small {
      display: block;
    }

    .end {
      flex: none;
      color: var(--ink);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class OrderItemsPage {
  private readonly route = inject(ActivatedRoute).snapshot;
  private readonly shopStatisticsService = inject(ShopStatisticsService);
  private readonly search_text = this.route.queryParamMap.get('searchText') ?? '';

  protected readonly periods = periods;
  protected readonly period = signal(this.route.paramMap.get('period') ?? '');
  protected readonly list = pagedList(
    (page) =>
      this.shopStatisticsService.orderItems({
        page: String(page),
        search_text: this.search_text,
        filter_period: this.period(),
      }),
    { fillsPage: true },
  );
  protected readonly chosen = new Subject<void>();

  constructor() {
    void this.list.refresh();
    // Somebody who taps through the periods asks for the last one only.
    this.chosen.pipe(debounceTime(300), takeUntilDestroyed()).subscribe(() => void this.list.restart());
  }
}
