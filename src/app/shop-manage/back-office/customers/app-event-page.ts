import { ChangeDetectionStrategy, Component, inject, signal } from '@angular/core';
import { takeUntilDestroyed, toSignal } from '@angular/core/rxjs-interop';
import { ActivatedRoute } from '@angular/router';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { TranslatePipe } from '@ngx-translate/core';
import { Subject, debounceTime, from } from 'rxjs';

import { AppEventService } from '@/core/market/app-event-service';
import { Auth } from '@/core/user/auth';
import { pagedList } from '@/shared/once/paged-list';
import { OfficeHeader } from '@/shared/page/office-header';
import { EditorTabs } from '@/shop-manage/catalogue/fields/editor-tabs';

import { OfficeContent } from '../office-content';
import { VisitorRow } from './visitor-row';

const categoryOptions = [
  { id: 'delivery_purchase', text: '주문' },
  { id: 'question_purchase', text: '문의' },
  { id: 'call_purchase', text: '전화' },
  { id: 'grab_purchase', text: '그랩' },
];

/** People who ordered, asked or called. Shops can send them a voucher. */
@Component({
  selector: 'app-app-event',
  imports: [EditorTabs, IonToolbar, OfficeHeader, OfficeContent, TranslatePipe, VisitorRow],
  template: `
    <ion-header appOffice="거래이벤트" back="/">
      <ion-toolbar>
        <app-editor-tabs name="events" [tabs]="segments" [(chosen)]="appEventSegId" (picked)="chosen.next()" />
      </ion-toolbar>
    </ion-header>
    <ion-content look="rows abreast" [appOfficeList]="list">
      <ng-template let-event>
        <app-visitor-row [visitor]="event" [isManager]="isManager()" [isSendable]="!filterUserId">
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
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class AppEventPage {
  private readonly appEventService = inject(AppEventService);
  private readonly route = inject(ActivatedRoute).snapshot;
  private readonly searchText = this.route.queryParamMap.get('searchText') ?? '';

  protected readonly isManager = toSignal(from(inject(Auth).isManager()), { initialValue: false });
  protected readonly filterUserId = this.route.queryParamMap.get('filterUserId') ?? '';
  protected readonly segments = [{ id: '', text: '전체' }, ...categoryOptions];
  protected readonly chosen = new Subject<void>();
  protected readonly appEventSegId = signal(this.route.paramMap.get('category') ?? '');
  protected readonly list = pagedList(
    (page) =>
      this.appEventService.getAll({
        page: String(page),
        search_text: this.searchText,
        filter_category: this.appEventSegId(),
        filter_user_id: this.filterUserId,
      }),
    { fillsPage: true },
  );

  constructor() {
    void this.list.refresh();
    // Somebody who taps through the categories asks for the last one only.
    this.chosen.pipe(debounceTime(300), takeUntilDestroyed()).subscribe(() => void this.list.restart());
  }

  protected readonly labelOf = (category: string) => categoryOptions.find(({ id }) => id === category)?.text;
}
