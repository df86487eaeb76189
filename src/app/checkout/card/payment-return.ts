import { Injectable, inject } from '@angular/core';
import { NavController } from '@ionic/angular/nav-controller';
import { firstValueFrom } from 'rxjs';

import { Failures } from '@/core/feedback/failures';
import { LoadingService } from '@/core/feedback/loading-service';
import { ToastService } from '@/core/feedback/toast-service';
import { noAnswer } from '@/core/records/common';
import { OrderStorage } from '@/core/transactions/order-storage';

import { PlaceOrderRequest } from '../page/checkout-info';
import { AfterPlacing } from '../placing/after-placing';
import { BegunOrder } from '../placing/begun-order';
import { CardRegistration } from './card-registration';
import { AcceptedOrder, PaymentService } from './payment-service';

/** The browser comes back from a card gateway: the order waits on the device, and the backend knows if it was paid. */
@Injectable({ providedIn: 'root' })
export class PaymentReturn {
  private readonly after = inject(AfterPlacing);
  private readonly begunOrder = inject(BegunOrder);
  private readonly failures = inject(Failures);
  private readonly loadingService = inject(LoadingService);
  private readonly nav = inject(NavController);
  private readonly orderStorage = inject(OrderStorage);
  private readonly paymentService = inject(PaymentService);
  private readonly registration = inject(CardRegistration);
  private readonly toastService = inject(ToastService);

  /**
   * Answers whether the payment's outcome is known. Asking again is harmless: the backend answers with the same order.
   */
  async save(pg: 'one-pay' | 'vnpt', queryParams: object, text: string): Promise<boolean> {
    // The device's app comes here for both.
    if (await this.registration.isAnswer(queryParams)) {
      return this.nav.navigateRoot('/payments/one-pay/auth-result', { queryParams, replaceUrl: true });
    }
    const order = await this.orderStorage.getOrderCache<PlaceOrderRequest>();
    const cover = await this.loadingService.presentLoading(text);
    try {
      const accepted = await this.outcome(pg, queryParams, order);
      if (accepted) {
        await this.after.take(accepted);
        await this.after.gotoOrders();
      } else if (pg === 'one-pay') {
        await this.nav.navigateRoot(order ? `/checkout/${order.type}` : '/checkout', { replaceUrl: true });
      }
      return true;
    } catch (reason) {
      if (!this.failures.isTold(reason)) void this.toastService.networkToast();
      return false;
    } finally {
      void cover.dismiss();
    }
  }

  /** The order that was paid for; when there is none, people know. Rejects when nobody can say. */
  async outcome(
    pg: 'one-pay' | 'vnpt',
    queryParams: object,
    order: PlaceOrderRequest | null,
  ): Promise<AcceptedOrder | undefined> {
    const save = () => firstValueFrom(this.paymentService.saveResult(pg, queryParams, order));
    try {
      return await save().catch((reason: unknown) => {
        if (reason !== noAnswer) throw reason;
        return save();
      });
    } catch (reason) {
      const isTold = this.failures.isTold(reason);
      // Only the answer may be lost, and not the payment.
      const accepted = await this.begunOrder.find();
      if (accepted) return accepted;
      // The gateway may tell the backend of a payment later than that.
      if (reason === noAnswer) throw reason;
      if (!isTold && pg === 'one-pay') void this.toastService.warningTopToast('결제에 실패 하였습니다');
      return undefined;
    }
  }
}
