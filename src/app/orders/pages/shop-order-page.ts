import { ChangeDetectionStrategy, Component, inject, signal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { ActivatedRoute } from '@angular/router';
import { IonContent } from '@ionic/angular/ion-content';
import { TranslatePipe } from '@ngx-translate/core';
import { chatbubbleEllipsesOutline } from 'ionicons/icons';
import { Subscription, firstValueFrom, from } from 'rxjs';

import { AlertService } from '@/core/feedback/alert-service';
import { ToastService } from '@/core/feedback/toast-service';
import { Icon } from '@/core/icon';
import { ModalController } from '@/core/overlays/modal-controller';
import { Order } from '@/core/records/order';
import { OrderService } from '@/core/transactions/order-service';
import { Auth } from '@/core/user/auth';
import { OrderRealtimeService } from '@/realtime/order-realtime-service';
import { Empty } from '@/shared/lists/empty';
import { ListSkeleton } from '@/shared/lists/list-skeleton';
import { busy } from '@/shared/once/busy';
import { CallLink } from '@/shared/outside/call-link';
import { OfficeHeader } from '@/shared/page/office-header';

import { openChatModal } from '../open-chat-modal';
import { OrderCards } from './order-cards';
import { OrderTextButtons } from './order-text-buttons';

const questions = {
  fcm: '업주에게 주문 지연 푸시 알림을 발송하시겠습니까?',
  kakao: '업주에게 주문 지연 카카오톡 알림을 발송하시겠습니까?',
};

/** An order in the shop's back office. From here the operator can remind an owner who lets a customer wait. */
@Component({
  selector: 'app-order',
  imports: [CallLink, Empty, Icon, IonContent, ListSkeleton, OfficeHeader, OrderCards, OrderTextButtons, TranslatePipe],
  template: `
    <ion-header appOffice="주문관리" back="/shop-manage/orders">
      <button class="round-button" type="button" [attr.aria-label]="'채팅' | translate" (click)="openChat()">
        <app-icon [icon]="icon" />
      </button>
      <app-order-text-buttons [orderId]="order()?.id" />
    </ion-header>
    <ion-content>
      @if (order(); as order) {
        @if (isManager()) {
          <div class="chip-row">
            <button class="chip" type="button" [disabled]="submitting()" (click)="sendOrderRetryNotification('fcm')">
              {{ '주문지연푸시' | translate }}
            </button>
            <button class="chip" type="button" [disabled]="submitting()" (click)="sendOrderRetryNotification('kakao')">
              {{ '주문지연카카오' | translate }}
            </button>
            <a class="chip" [attr.aria-disabled]="submitting()" [appCall]="order.shop?.owner">
              {{ '전화' | translate }}
            </a>
          </div>
        }
        <app-order-cards [order]="order" />
      } @else if (failed()) {
        <app-empty
          [empty]="{ title: '내용을 불러오지 못했습니다', button_text: '다시 시도', button_event: 'add_comment' }"
          (AddComment)="getOrder()"
        />
      } @else {
        <app-list-skeleton type="line-card-list" />
      }
    </ion-content>
  `,
  styles: `
    // Room for two columns of cards.
    :host {
      --page: 1120px;
    }

    ion-content {
      --background: var(--ground);
    }

    .chip-row {
      flex-wrap: wrap;
      padding-block: var(--space-3);
    }

    a {
      text-decoration: none;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ShopOrderPage {
  private readonly alertService = inject(AlertService);
  private readonly modals = inject(ModalController);
  private readonly orderRealtimeService = inject(OrderRealtimeService);
  private readonly orderService = inject(OrderService);
  private readonly toastService = inject(ToastService);
  protected readonly icon = chatbubbleEllipsesOutline;

  private readonly orderId = inject(ActivatedRoute).snapshot.paramMap.get('order_id')!;

  protected readonly order = signal<Order | undefined>(undefined);
  protected readonly failed = signal(false);
  protected readonly isManager = toSignal(from(inject(Auth).isManager()));
  protected readonly submitting = busy();
  private live?: Subscription;

  ionViewWillEnter(): void {
    void this.getOrder();
  }

  ionViewWillLeave(): void {
    this.live?.unsubscribe();
  }

  protected async getOrder(): Promise<void> {
    this.failed.set(false);
    this.live?.unsubscribe();
    const live = (this.live = new Subscription());
    try {
      const order = await firstValueFrom(this.orderService.getById(this.orderId));
      this.order.set(order);
      live.add(
        this.orderRealtimeService.getOrder(order.id!).subscribe({
          next: (now) => now && this.order.update((shown) => shown && { ...shown, status: now.status }),
          error: (error: unknown) => console.warn('following an order', error),
        }),
      );
    } catch {
      this.failed.set(!this.order());
    }
  }

  protected async openChat(): Promise<void> {
    const { id, room_id } = this.order() ?? {};
    if (id && room_id) await openChatModal(this.modals, room_id, 'orders', id);
  }

  protected sendOrderRetryNotification(channel: keyof typeof questions): void {
    const order = this.order()!;
    void this.alertService.confirm(questions[channel], () => {
      this.submitting
        .run(() => this.orderService.sendRetryNotification(order, order, channel))
        .then(() => void this.toastService.successTopToast('메세지를 발송하였습니다'))
        // The user has seen the error.
        .catch(() => undefined);
    });
  }
}
