import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { RouterLink } from '@angular/router';

import { NoticeService } from '@/core/market/notice-service';
import { pagedList } from '@/shared/once/paged-list';
import { OfficeHeader } from '@/shared/page/office-header';
import { DateToDayPipe } from '@/shared/text/date-to-day';

import { OfficeContent } from '../office-content';

/** What the operator has to say to the shops' owners. */
@Component({
  selector: 'app-shop-notices',
  imports: [DateToDayPipe, OfficeHeader, OfficeContent, RouterLink],
  template: `
    <ion-header appOffice="공지사항" />
    <ion-content look="rows" [appOfficeList]="list" [none]="{ title: '공지사항이 없습니다' }">
      <ng-template let-notice>
        <a class="row" [routerLink]="['/notices', notice.id]">
          <span class="strong">{{ notice.title }}</span>
          <time class="end">{{ notice.created_at | dateToDay: '' : 'MM-DD' }}</time>
        </a>
      </ng-template>
    </ion-content>
  `,
  styles: `
    // In line with the header.
    ion-content {
      --page: 1120px;
    }

    .strong {
      overflow-wrap: anywhere;
    }

    time {
      flex: none;
      font-size: var(--text-s);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ShopNoticesPage {
  private readonly noticeService = inject(NoticeService);
  protected readonly list = pagedList((page) => this.noticeService.getOwnerNotices({ page: String(page) }));

  constructor() {
    void this.list.refresh();
  }
}
