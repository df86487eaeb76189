import { ChangeDetectionStrategy, Component, OnInit, inject, input, signal, viewChild } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { IonProgressBar } from '@ionic/angular/ion-progress-bar';
import { TranslatePipe } from '@ngx-translate/core';
import { closeOutline } from 'ionicons/icons';
import { Observable, map } from 'rxjs';

import { AlertService } from '@/core/feedback/alert-service';
import { ToastService } from '@/core/feedback/toast-service';
import { DateToTimePipe } from '@/core/format/date-to-time';
import { MycurrencyPipe } from '@/core/format/mycurrency';
import { Icon } from '@/core/icon';
import { AgencyService, OrderAgency } from '@/core/market/agency-service';
import { OwnOverlay } from '@/core/overlays/own-overlay';
import { Id, Paged } from '@/core/records/common';
import { Order } from '@/core/records/order';
import { DeliveryChoice } from '@/realtime/steps';
import { ListState } from '@/shared/lists/list-state';
import { RowPicture } from '@/shared/lists/row-picture';
import { pagedList } from '@/shared/once/paged-list';

import { DeliveryAssignment } from './delivery-assignment';
import { WorkerChoice } from './worker-choice';

const questions: Record<string, [header: string, message?: string]> = {
  shop: ['담당 배달 직원을 배정하시겠습니까?'],
  agency: ['배달 주문을 접수하시겠습니까?'],
  grab: ['새로운 배달비로 설정하시겠습니까?', '설정된 배송 비용을 새로운 비용으로 변경합니다'],
};

/** How an order gets to its customer: with one of the shop's own people, or with an agency. */
@Component({
  selector: 'app-shop-worker-list-modal',
  imports: [
    DateToTimePipe,
    FormsModule,
    Icon,
    IonProgressBar,
    ListState,
    MycurrencyPipe,
    RowPicture,
    TranslatePipe,
    WorkerChoice,
  ],
  template: `
    <div class="ion-content-scroll-host padded">
      <header>
        <div class="segments" role="tablist">
          @for (way of ways; track way.type) {
            <button type="button" role="tab" [attr.aria-selected]="type() === way.type" (click)="type.set(way.type)">
              {{ way.text | translate }}
            </button>
          }
        </div>
        <button class="round-button" type="button" [attr.aria-label]="'닫기' | translate" (click)="close()">
          <app-icon [icon]="icon" />
        </button>
      </header>
      <app-worker-choice [hidden]="type() !== 'shop'" [shopId]="order().shop_id!" [(chosen)]="workerId" />
      @if (type() === 'agency') {
        <ul class="rows" role="radiogroup" [attr.aria-label]="'배달대행사' | translate">
          @for (agency of agencies.rows(); track agency.id) {
            <li>
              <label class="row">
                <img alt="" width="44" height="44" [appRowPicture]="agency.thumb_url" />
                <span>
                  <strong>{{ agency.name }}</strong>
                  <small>
                    <b>{{ agency.delivery_price ?? 0 | mycurrency: agency.currency }}</b>
                    <i>|</i>
                    @let from = agency.sales_time_start_static | dateToTime;
                    @let until = agency.sales_time_end_static | dateToTime;
                    {{ from === until ? ('24시간' | translate) : from + ' ~' + until }}
                  </small>
                </span>
                <input
                  type="radio"
                  name="agency"
                  [value]="'' + agency.id"
                  [disabled]="!agency.on_sale"
                  [(ngModel)]="agencyId"
                />
              </label>
            </li>
          }
        </ul>
        @if (agencies.waiting()) {
          <ion-progress-bar type="indeterminate" />
        } @else {
          <app-list-state [list]="agencies" skeleton="line-card" />
        }
      }
    </div>
    <footer>
      @if (type() === 'grab') {
        <button class="button main" type="button" (click)="select()">{{ '배달비변경' | translate }}</button>
      } @else {
        <button class="button" type="button" (click)="cancel()">{{ '배정취소' | translate }}</button>
        <button class="button main" type="button" (click)="select()">{{ '배정완료' | translate }}</button>
      }
    </footer>
  `,
  styleUrls: ['./worker-modal.scss', './choice.scss'],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ShopWorkerListModal implements OnInit {
  private readonly agencyService = inject(AgencyService);
  private readonly alertService = inject(AlertService);
  private readonly assignment = inject(DeliveryAssignment);
  private readonly overlay = inject(OwnOverlay);
  private readonly toastService = inject(ToastService);
  protected readonly icon = closeOutline;

  readonly order = input.required<Order>();

  protected readonly ways = [
    { type: 'shop', text: '내부직원' },
    { type: 'agency', text: '배달대행사' },
  ];
  protected readonly type = signal('shop');
  private readonly workers = viewChild.required(WorkerChoice);
  protected readonly workerId = signal<Id>('');
  protected readonly agencyId = signal<Id>('');
  protected readonly agencies = pagedList((): Observable<Paged<OrderAgency>> =>
    this.agencyService.getOrderAgencies(this.order().id!).pipe(map((data) => ({ data, total: data.length }))),
  );

  ngOnInit(): void {
    const { delivery_type, worker_id, agency_id } = this.order();
    this.type.set(delivery_type || 'shop');
    // An agency's deliverer isn't in the shop's list.
    this.workerId.set(delivery_type === 'agency' ? '' : String(worker_id ?? ''));
    this.agencyId.set(String(agency_id ?? ''));
    void this.agencies.refresh();
  }

  protected valid(): boolean {
    const price = this.order().grab_price;
    const isPrice = price != null && String(price).trim() !== '' && Number(price) >= 0;
    const missing =
      this.type() === 'grab' && !isPrice
        ? '새로운 배달비를 입력해주세요'
        : this.type() === 'shop' && !this.workers().hasChosen()
          ? '내부 직원을 선택해주세요'
          : this.type() === 'agency' && !this.agencyId()
            ? '배달 대행사를 선택해주세요'
            : '';
    if (missing) void this.toastService.warningMiddleToast(missing);
    return !missing;
  }

  protected select(): void {
    if (!this.valid()) return;
    const [header, message] = questions[this.type()];
    const choice = { type: this.type(), workerId: this.workerId(), agencyId: this.agencyId() };
    void this.alertService.confirm(header, () => void this.updateDelivery(choice), message);
  }

  /** Keeps the choice on the screen, in case this fails. */
  protected cancel(): void {
    const unassign = () => void this.updateDelivery({ type: '' });
    void this.alertService.confirm('배정을 취소하시겠습니까?', unassign, '', '배정취소', '닫기');
  }

  protected close(): void {
    void this.overlay.close({ state: 'close' });
  }

  private async updateDelivery(choice: DeliveryChoice): Promise<void> {
    const order = this.order();
    const orderMessage = await this.assignment.updateDelivery(order, { ...choice, price: order.grab_price });
    if (orderMessage !== undefined) await this.overlay.close({ state: 'selected', orderMessage });
  }
}
