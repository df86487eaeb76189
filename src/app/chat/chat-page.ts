import { Injectable, computed, inject } from '@angular/core';
import { Router } from '@angular/router';

import { ToastService } from '@/core/feedback/toast-service';
import { PopoverController } from '@/core/overlays/popover-controller';
import { Id } from '@/core/records/common';
import { OrderInvoice, OrderItem } from '@/core/records/order';
import { sameId } from '@/core/records/same-id';
import { OrderService } from '@/core/transactions/order-service';
import { openOrderInvoice, openOrderItem } from '@/orders/info/open-order-popovers';
import { OrderLinks } from '@/orders/order-links';
import { MessageRealtimeService } from '@/realtime/message-realtime-service';
import { busy } from '@/shared/once/busy';
import { ChatUtil } from '@/shared/rights/chat-util';
import { Calls } from '@/shared/text/active-markup';

import { MessageActions } from './message-actions';
import { MessageWindow } from './message-window';
import { openMessageMenu } from './open-message-menu';
import { Room } from './room';

/** What links in messages open. The backend's texts name these methods, too. */
@Injectable()
export class ChatPage {
  private readonly chatUtil = inject(ChatUtil);
  private readonly messageActions = inject(MessageActions);
  private readonly messageRealtimeService = inject(MessageRealtimeService);
  private readonly orderLinks = inject(OrderLinks);
  private readonly orderService = inject(OrderService);
  private readonly popovers = inject(PopoverController);
  private readonly room = inject(Room);
  private readonly router = inject(Router);
  private readonly toastService = inject(ToastService);
  private readonly window = inject(MessageWindow);
  private readonly asking = busy({ overlay: 'clean' });

  /** The order's dishes in the reader's language, loaded on the first tap. */
  private localeItems: OrderItem[] = [];

  /** The operations that links in the order's text may call. */
  readonly calls: Calls = {
    'ChatPage.openItem': (id: Id, event: Event) => this.openItem(id, event),
    'ChatPage.openOrderInvoice': (method: string, unused: unknown, event: Event) =>
      this.openOrderInvoice(method, unused, event),
    'ChatPage.openTranslate': (text: string, event: Event) => this.openTranslate(text, event),
    'ChatPage.openMap': () => this.openMap(),
    'ChatPage.gotoShopCustomer': (userId: Id) => this.gotoShopCustomer(userId),
  };

  readonly isCustomer = computed(() => {
    const { order, question, currentUser } = this.room;
    return sameId(order()?.user_id ?? question()?.user_id, currentUser()?.id);
  });

  /** The shop's notes on this customer, who can't open them. */
  async gotoShopCustomer(userId?: Id): Promise<void> {
    if (this.isCustomer()) return;
    const id = this.room.shopCustomer()?.id;
    if (userId && id) await this.router.navigateByUrl(`/shop-manage/shop-customers/${id}`);
    else await this.toastService.warningMiddleToast('고객정보가 없습니다');
  }

  openMap(): void {
    this.orderLinks.map(this.chatUtil.orderId(this.room.order(), this.room.deliveryOrder()));
  }

  /** One line of the order, in the reader's language. */
  async openItem(id: Id, event: Event): Promise<void> {
    const order = this.room.order();
    if (!order) return;
    if (!this.localeItems.length) {
      const ask = () => this.orderService.getOrderLocaleItems(order.id!);
      const answer = await this.asking.run(ask).catch(() => undefined);
      this.localeItems = answer?.order.locale_items ?? [];
    }
    const item = this.localeItems.find((one) => sameId(one.id, id));
    if (item && !this.asking.isLeft()) await openOrderItem(this.popovers, event, item);
  }

  /** Shows how the order is paid. Older texts pass a second argument, which is ignored. */
  async openOrderInvoice(paymentMethod: string, _unused: unknown, event: Event): Promise<void> {
    const order = this.room.order();
    if (!order) return;
    const isCard = paymentMethod === 'online-card';
    const ask = () => this.orderService.getLastOrderInvoice(order.id!);
    const answer = isCard ? await this.asking.run(ask).catch(() => undefined) : undefined;
    if (isCard && (!answer || this.asking.isLeft())) return;
    const orderInvoice = answer?.order.last_order_invoice as OrderInvoice | null | undefined;
    await openOrderInvoice(this.popovers, event, { paymentMethod, bankAccount: order.bank_account, orderInvoice });
  }

  /** Whoever prepares or brings the order can have the customer's words translated, for all to see. */
  async openTranslate(text: string, event: Event): Promise<void> {
    const id = this.window.recepMsgId();
    if (!id || !this.chatUtil.canReadOrder(this.room.order(), this.room.currentUser())) return;
    if ((await openMessageMenu(this.popovers, event, ['translate'])) !== 'translate') return;
    const translated = await this.messageActions.translated(text);
    if (!translated) return;
    this.window.change(id, { translated_text: translated });
    await this.messageRealtimeService
      .updateTransMsg(this.room.roomId, id, translated)
      .catch((error: unknown) => console.warn('translation', error));
  }
}
