import { ChangeDetectionStrategy, Component, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { ActivatedRoute } from '@angular/router';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { TranslatePipe } from '@ngx-translate/core';
import { Subject, debounceTime } from 'rxjs';

import { OfficeHeader } from '@/shared/lists/office-header';
import { pagedList } from '@/shared/once/paged-list';
import { AppEventService } from '@/shared/small/app-event-service';

import { OfficeRows } from '../office-rows';
import { VisitorRow } from './visitor-row';

const categoryOptions = [
  { value: 'delivery_purchase', label: '주문' },
  { value: 'question_purchase', label: '문의' },
  { value: 'call_purchase', label: '전화' },
  { value: 'grab_purchase', label: '그랩' },
];

/** Who ordered, asked or called, for the shops to answer with a voucher. */
@Component({
  selector: 'app-app-event',
  imports: [IonToolbar, OfficeHeader, OfficeRows, TranslatePipe, VisitorRow],
  template: `
    <ion-header appOffice="거래이벤트" back="/">
      <ion-toolbar>
        <div class="chip-row">
          @for (one of segments; track one.value) {
            <button
              class="chip"
              type="button"
              [attr.aria-pressed]="appEventSegId() === one.value"
              (click)="choose(one.value)"
            >
              {{ one.label | translate }}
            </button>
          }
        </div>
      </ion-toolbar>
    </ion-header>
    <ion-content [columns]="2" [appOfficeRows]="list">
      <ng-template let-event>
        <app-visitor-row [visitor]="event" [isSendable]="!filterUserId">
          <span class="cut">{{ event.shop_name }}</span>
          <small class="muted">
            @if (!appEventSegId()) {
              @if (labelOf(event.category); as label) {
                {{ label | translate }} ·
              }
            }
            {{ event.created_at }}
          </small>
        </app-visitor-row>
      </ng-template>
    </ion-content>
  `,
  styleUrl: './visitors-page.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class AppEventPage {
  private readonly appEventService = inject(AppEventService);
  private readonly route = inject(ActivatedRoute).snapshot;
  private readonly searchText = this.route.queryParamMap.get('searchText') ?? '';
  private readonly chosen = new Subject<void>();

  protected readonly filterUserId = this.route.queryParamMap.get('filterUserId') ?? '';
  protected readonly segments = [{ value: '', label: '전체' }, ...categoryOptions];
  protected readonly appEventSegId = signal(this.route.paramMap.get('category') ?? '');
  protected readonly list = pagedList((page) =>
    this.appEventService.getAll({
      page: String(page),
      search_text: this.searchText,
      filter_category: this.appEventSegId(),
      filter_user_id: this.filterUserId,
    }),
  );

  constructor() {
    void this.list.refresh();
    // Somebody who taps through the categories asks for the last one only.
    this.chosen.pipe(debounceTime(300), takeUntilDestroyed()).subscribe(() => void this.list.restart());
  }

  protected readonly labelOf = (category: string) => categoryOptions.find(({ value }) => value === category)?.label;

  protected choose(category: string): void {
    this.appEventSegId.set(category);
    this.chosen.next();
  }
}
