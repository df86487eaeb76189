import { ChangeDetectionStrategy, Component, OnInit, inject } from '@angular/core';
import { ActivatedRoute, RouterLink } from '@angular/router';
import { IonContent } from '@ionic/angular/ion-content';
import { IonRefresher } from '@ionic/angular/ion-refresher';
import { IonRefresherContent } from '@ionic/angular/ion-refresher-content';

import { NoticeService } from '@/core/market/notice-service';
import { PromotionService } from '@/core/market/promotion-service';
import { ListState } from '@/shared/lists/list-state';
import { MoreRows } from '@/shared/lists/more-rows';
import { pagedList } from '@/shared/once/paged-list';
import { pullToRefresh } from '@/shared/once/pull';
import { PageHeader } from '@/shared/page/page-header';
import { DateToDayPipe } from '@/shared/text/date-to-day';

interface News {
  id: string | number;
  title: string;
  created_at: string;
  thumb_url?: string;
}

const kinds = {
  notices: { title: '공지사항', none: '공지사항이 없습니다' },
  promotions: { title: '이벤트', none: '프로모션이 없습니다' },
};

/** What the operator has to say: notices or events, the route says which. */
@Component({
  selector: 'app-news',
  imports: [DateToDayPipe, IonContent, IonRefresher, IonRefresherContent, ListState, MoreRows, PageHeader, RouterLink],
  template: `
    <ion-header [appPage]="texts.title" />
    <ion-content class="grouped">
      <ion-refresher slot="fixed" (ionRefresh)="pull($event)"><ion-refresher-content /></ion-refresher>
      <app-list-state [list]="list" skeleton="list" [none]="{ title: texts.none }" />
      @if (list.rows().length) {
        <ul class="rows">
          @for (news of list.rows(); track news.id) {
            <li>
              <a class="row" [routerLink]="['/' + kind, news.id]">
                @if (news.thumb_url) {
                  <img [src]="news.thumb_url" alt="" width="96" height="56" loading="lazy" />
                }
                <span class="strong cut-2">{{ news.title }}</span>
                <time class="end">{{ news.created_at | dateToDay: '' : 'MM-DD' }}</time>
              </a>
            </li>
          }
        </ul>
      }
      <app-more-rows [list]="list" />
    </ion-content>
  `,
  styles: `
    .row {
      min-height: 64px;
    }

    img {
      flex: none;
      border-radius: var(--radius-input);
      object-fit: cover;
    }

    time {
      flex: none;
      font-size: var(--text-s);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class NewsPage implements OnInit {
  private readonly noticeService = inject(NoticeService);
  private readonly promotionService = inject(PromotionService);
  protected readonly kind = inject(ActivatedRoute).snapshot.data['kind'] as keyof typeof kinds;
  protected readonly texts = kinds[this.kind];

  protected readonly list = pagedList<News>((page) => {
    const params = { page: String(page) };
    return this.kind === 'notices' ? this.noticeService.getUserNotices(params) : this.promotionService.getAll(params);
  });
  protected readonly pull = pullToRefresh((event) => this.list.refresh(event));

  ngOnInit(): void {
    void this.list.refresh();
  }
}
