import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { IonContent } from '@ionic/angular/ion-content';
import { IonProgressBar } from '@ionic/angular/ion-progress-bar';
import { map } from 'rxjs';

import { ToastService } from '@/core/feedback/toast-service';
import { DeliveryOrder } from '@/core/records/order';
import { DeliveryOrderService } from '@/core/transactions/delivery-order-service';
import { ListState } from '@/shared/lists/list-state';
import { record } from '@/shared/once/record';
import { wayBack } from '@/shared/once/way-back';
import { PageHeader } from '@/shared/page/page-header';
import { DeliveryOrderStatusTextPipe } from '@/shared/status/delivery-order-status-text';

import { AgencyInfoItem } from '../info/agency-info-item';
import { DeliveryInfoItem } from '../info/delivery-info-item';
import { ItemsInfoItem } from '../info/items-info-item';
import { ShipInfoItem } from '../info/ship-info-item';
import { ShopInfoItem } from '../info/shop-info-item';
import { OrderTextButtons } from './order-text-buttons';

/** An agency's job: where it goes and to whom, what it earns, and what is in the bag. */
@Component({
  selector: 'app-delivery-order-detail',
  imports: [
    AgencyInfoItem,
    DeliveryInfoItem,
    DeliveryOrderStatusTextPipe,
    IonContent,
    IonProgressBar,
    ItemsInfoItem,
    ListState,
    OrderTextButtons,
    PageHeader,
    ShipInfoItem,
    ShopInfoItem,
  ],
  template: `
    @let job = deliveryOrder.value();
    <ion-header [appPage]="job ? (job.status | deliveryOrderStatusText) : ''" back="/order">
      <app-order-text-buttons [jobId]="job?.id" />
    </ion-header>
    <ion-content>
      @if (deliveryOrder.waiting()) {
        <ion-progress-bar type="indeterminate" />
      }
      <app-list-state [list]="deliveryOrder" skeleton="detail-list" [none]="{ title: '주문정보가 없습니다' }" />
      @if (job) {
        <div class="cards">
          <app-ship-info-item [order]="order()" />
          <app-delivery-info-item [deliveryOrder]="job" />
          <app-shop-info-item [order]="order()" />
          <app-agency-info-item [deliveryOrder]="job" />
          @if (job.order) {
            <app-items-info-item [order]="job.order" />
          }
        </div>
      }
    </ion-content>
  `,
  styles: `
    ion-content {
      --background: var(--ground);
    }

    .cards {
      display: grid;
      grid-template-columns: minmax(0, 1fr);
      gap: var(--space-2);
      max-width: var(--page);
      margin: 0 auto;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DeliveryOrderDetailPage {
  private readonly deliveryOrderService = inject(DeliveryOrderService);
  private readonly goBack = wayBack('/order');
  private readonly toastService = inject(ToastService);

  private readonly id = inject(ActivatedRoute).snapshot.paramMap.get('id')!;

  protected readonly deliveryOrder = record(() =>
    this.deliveryOrderService.getById(this.id).pipe(
      map((job) => {
        if (job.id) return job as DeliveryOrder;
        void this.toastService.warningTopToast('주문정보가 없습니다');
        void this.goBack();
        return undefined;
      }),
    ),
  );
  protected readonly order = computed(() => this.deliveryOrder.value()?.order ?? {});

  ionViewWillEnter(): void {
    void this.deliveryOrder.refresh();
  }
}
