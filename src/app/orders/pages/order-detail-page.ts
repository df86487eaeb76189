import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { ActivatedRoute } from '@angular/router';
import { IonContent } from '@ionic/angular/ion-content';
import { TranslatePipe } from '@ngx-translate/core';
import { printOutline } from 'ionicons/icons';
import { from, map } from 'rxjs';

import { LoadingService } from '@/core/feedback/loading-service';
import { ToastService } from '@/core/feedback/toast-service';
import { Icon } from '@/core/icon';
import { ModalController } from '@/core/overlays/modal-controller';
import { Order } from '@/core/records/order';
import { sameId } from '@/core/records/same-id';
import { OrderService } from '@/core/transactions/order-service';
import { Auth } from '@/core/user/auth';
import { LalamoveOrderItem } from '@/delivery/courier/lalamove-order-item';
import { Empty } from '@/shared/lists/empty';
import { record } from '@/shared/once/record';
import { wayBack } from '@/shared/once/way-back';
import { PageHeader } from '@/shared/page/page-header';

import { currentUser } from '../bars/order-state';
import { openPrinterModal } from '../printing/open-printer-modal';
import { OrderCards } from './order-cards';
import { OrderTextButtons } from './order-text-buttons';

/** An order outside its conversation, to look something up, pass it on or print it. */
@Component({
  selector: 'app-chat-menu-order-detail',
  imports: [Empty, Icon, IonContent, LalamoveOrderItem, OrderCards, OrderTextButtons, PageHeader, TranslatePipe],
  template: `
    <ion-header appPage="" back="/order">
      @if (canPrint()) {
        <button
          class="round-button"
          type="button"
          [attr.aria-label]="'주문 프린트' | translate"
          (click)="presentPrinterModal()"
        >
          <app-icon [icon]="icon" />
        </button>
      }
      <app-order-text-buttons [orderId]="order.value()?.id" />
    </ion-header>
    <ion-content>
      @if (order.value(); as order) {
        <h1 class="section-title">{{ (order.order_label ?? '') + '주문' | translate }}</h1>
        <app-order-cards [order]="order">
          @if (order.progress_lalamove_api_order || order.complete_lalamove_api_order; as ride) {
            <app-lalamove-order-item [lalamoveApiOrder]="ride" />
          }
        </app-order-cards>
      } @else if (order.failed()) {
        <app-empty
          [empty]="{ title: '내용을 불러오지 못했습니다', button_text: '다시 시도', button_event: 'add_comment' }"
          (AddComment)="getOrder()"
        />
      }
    </ion-content>
  `,
  styles: `
    ion-content {
      --background: var(--ground);
    }

    h1 {
      padding: var(--space-4) var(--edge);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class OrderDetailPage {
  private readonly loadingService = inject(LoadingService);
  private readonly modals = inject(ModalController);
  private readonly back = wayBack('/order');
  private readonly orderService = inject(OrderService);
  private readonly toastService = inject(ToastService);
  protected readonly icon = printOutline;

  private readonly id = inject(ActivatedRoute).snapshot.paramMap.get('id')!;

  protected readonly order = record(() =>
    this.orderService.getByIdSimple(this.id).pipe(map((order) => (order?.id ? (order as Order) : null))),
  );
  private readonly user = currentUser();
  private readonly isManager = toSignal(from(inject(Auth).isManager()));

  protected readonly canPrint = computed(() => {
    const { user_id, master_user_id } = this.order.value()?.shop ?? {};
    const me = this.user()?.id;
    return this.isManager() || (!!me && (sameId(me, user_id) || sameId(me, master_user_id)));
  });

  ionViewWillEnter(): void {
    void this.getOrder();
  }

  protected async getOrder(): Promise<void> {
    const cover = this.loadingService.presentCleanLoading();
    await this.order.refresh();
    void cover.then((shown) => shown.dismiss());
    if (this.order.empty()) await this.goBack();
  }

  private async goBack(): Promise<void> {
    void this.toastService.warningTopToast('주문정보가 없습니다');
    await this.back();
  }

  protected async presentPrinterModal(): Promise<void> {
    const { data } = await openPrinterModal(this.modals, this.id);
    if (data?.state === 'printed') void this.toastService.warningMiddleToast('프린터에 인쇄를 요청하였습니다');
  }
}
