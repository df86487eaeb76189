import { DecimalPipe, NgTemplateOutlet } from '@angular/common';
import {
  ChangeDetectionStrategy,
  Component,
  DestroyRef,
  ElementRef,
  afterNextRender,
  inject,
  input,
  viewChild,
} from '@angular/core';
import { toObservable } from '@angular/core/rxjs-interop';
import { RouterLink } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { skip } from 'rxjs';

import { Params } from '@/core/http/api';
import { Empty } from '@/shared/lists/empty';
import { record } from '@/shared/once/record';

import { CountedList } from './counted-list';
import { SalesChart } from './sales-chart';
import { ShopFigures } from './shop-figures';
import { ShopStatisticsService } from './shop-statistics-service';

const enoughToAsk = 0.85;

/**
 * How the shops do, for the owner's home. It asks for the figures once somebody scrolls to them, and again
 * with each new query:
 *
 *   <app-home-statistics [query]="{ filter_shop: '12,7', filter_date: '2026-05-02T05:00:00.000Z' }" />
 */
@Component({
  selector: 'app-home-statistics',
  imports: [CountedList, DecimalPipe, Empty, NgTemplateOutlet, RouterLink, SalesChart, ShopFigures, TranslatePipe],
  templateUrl: './home-statistics.html',
  styleUrl: './home-statistics.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class HomeStatistics {
  private readonly shopStatisticsService = inject(ShopStatisticsService);

  readonly query = input.required<Params>();
  private readonly cards = viewChild.required<ElementRef<HTMLElement>>('cards');
  private isAsked = false;

  protected readonly statistics = record(() => this.shopStatisticsService.getAll(this.query()));

  protected readonly channels = [
    { text: '주문', sum: 'delivery_sum', page: '/shop-manage/app-events/delivery_purchase' },
    { text: '문의', sum: 'question_sum', page: '/shop-manage/app-events/question_purchase' },
    { text: '전화', sum: 'call_sum', page: '/shop-manage/app-events/call_purchase' },
    { text: '그랩', sum: 'grab_sum', page: '/shop-manage/app-events/grab_purchase' },
  ];
  protected readonly likes = [
    { text: '상점찜', sum: 'shop_like_sum', page: '/shop-manage/app-likes/shop' },
    { text: '상품찜', sum: 'shop_product_like_sum', page: '/shop-manage/app-likes/product' },
  ];

  constructor() {
    toObservable(this.query)
      .pipe(skip(1))
      .subscribe(() => this.load());
    const destroyed = inject(DestroyRef);
    afterNextRender(() => {
      const isSeen = ({ intersectionRatio }: IntersectionObserverEntry) => intersectionRatio >= enoughToAsk;
      const observer = new IntersectionObserver((looks) => looks.some(isSeen) && !this.isAsked && this.load(), {
        threshold: [0, enoughToAsk],
      });
      // Watches all cards, as a fast scroll may only show the last ones; by their titles, all that they have at first.
      for (const card of this.cards().nativeElement.children) observer.observe(card.firstElementChild!);
      destroyed.onDestroy(() => observer.disconnect());
    });
  }

  protected load(): void {
    this.isAsked = true;
    void this.statistics.restart();
  }
}
