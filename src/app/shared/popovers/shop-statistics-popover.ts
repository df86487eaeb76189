import { ChangeDetectionStrategy, Component, OnInit, inject, input, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';

import { Failures } from '@/core/feedback/failures';
import { ShopService, ShopStatistics } from '@/core/market/shop-service';
import { Id } from '@/core/records/common';

import { SecondToMinuteTextPipe } from '../text/minutes';

type Field = keyof ShopStatistics['shop_statistics'] | keyof ShopStatistics['reply_data'];

interface Row {
  label: string;
  field: Field;
  isTime?: boolean;
  isMain?: boolean;
}

const sections: { title: string; rows: Row[] }[] = [
  {
    title: '배달주문',
    rows: [
      { label: '총배달주문', field: 'delivery_total' },
      { label: '총배달성공', field: 'delivery_success', isMain: true },
      { label: '최단배달시간', field: 'delivery_min', isTime: true },
      { label: '최장배달시간', field: 'delivery_max', isTime: true },
      { label: '평균배달시간', field: 'delivery_avg', isTime: true, isMain: true },
    ],
  },
  {
    title: '채팅응답',
    rows: [
      { label: '총문의', field: 'reply_total' },
      { label: '총응답', field: 'reply_success', isMain: true },
      { label: '최단채팅응답', field: 'reply_min', isTime: true },
      { label: '최장채팅응답', field: 'reply_max', isTime: true },
      { label: '평균채팅응답', field: 'reply_avg', isTime: true, isMain: true },
    ],
  },
];

/** How a shop delivered and answered in the last week. */
@Component({
  selector: 'app-shop-statistics-popover',
  imports: [SecondToMinuteTextPipe, TranslatePipe],
  template: `
    <h2 class="section-title">{{ '최근 일주일 주문정보' | translate }}</h2>
    @for (section of sections; track section.title) {
      <h3>{{ section.title | translate }}</h3>
      <dl>
        @for (row of section.rows; track row.field) {
          <div [class.strong]="row.isMain">
            <dt>{{ row.label | translate }}</dt>
            <dd>{{ row.isTime ? (figures()[row.field] ?? 0 | secondToMinuteText) : (figures()[row.field] ?? 0) }}</dd>
          </div>
        }
      </dl>
    }
  `,
  styles: `
    :host {
      display: block;
      padding: var(--space-4);
      outline: none;
    }

    h3 {
      margin: var(--space-4) 0 var(--space-1);
      font-size: var(--text-m);
    }

    dl,
    dd {
      margin: 0;
    }

    div {
      display: flex;
      justify-content: space-between;
      padding: var(--space-1) 0;
    }
  `,
  // Lets the keyboard scroll this popover on low screens.
  host: { tabindex: '0' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ShopStatisticsPopover implements OnInit {
  private readonly failures = inject(Failures);
  private readonly shopService = inject(ShopService);

  readonly shopId = input.required<Id>();

  protected readonly sections = sections;
  protected readonly figures = signal<Partial<Record<Field, number>>>({});

  ngOnInit(): void {
    this.shopService.getByIdStatistics(this.shopId()).subscribe({
      next: ({ shop_statistics, reply_data }) => this.figures.set({ ...shop_statistics, ...reply_data }),
      error: (reason: unknown) => this.failures.tell(reason),
    });
  }
}
