import { Injectable, inject } from '@angular/core';
import { Router } from '@angular/router';
import { NavController } from '@ionic/angular/nav-controller';
import { firstValueFrom } from 'rxjs';

import { Failures } from '@/core/feedback/failures';
import { LoadingService } from '@/core/feedback/loading-service';
import { ToastService } from '@/core/feedback/toast-service';
import { answered, quietly } from '@/core/http/api';
import { noAnswer } from '@/core/records/common';
import { OrderStorage } from '@/core/transactions/order-storage';
import { pageOf } from '@/shared/once/way-back';

import { PlaceOrderRequest } from '../page/checkout-info';
import { AfterPlacing } from '../placing/after-placing';
import { BegunOrder } from '../placing/begun-order';
import { CardRegistration } from './card-registration';
import { AcceptedOrder, PaymentService } from './payment-service';

/**
 * Finishes an order when the browser returns from the card gateway: the device has the order, the backend the payment.
 */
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
  private readonly router = inject(Router);
  private readonly toastService = inject(ToastService);

  /**
   * Resolves to whether the payment's outcome is known. Asking again is harmless: the backend answers with the same
   * order. What asks by itself covers nothing, and doesn't say again that there is no answer.
   */
  async save(pg: 'one-pay' | 'vnpt', queryParams: object, text: string, isByItself = false): Promise<boolean> {
    const begunOn = pageOf(this.router);
    // Phones also return here after registering a card.
    if (await this.registration.isAnswer(queryParams)) {
      return this.nav.navigateRoot('/payments/one-pay/auth-result', { queryParams, replaceUrl: true });
    }
    const order = await this.orderStorage.getOrderCache<PlaceOrderRequest>();
    const cover = isByItself ? undefined : await this.loadingService.presentLoading(text);
    try {
      const accepted = await this.outcome(pg, queryParams, order, isByItself ? quietly(answered()) : undefined);
      if (accepted) await this.after.take(accepted);
      // The answer may come minutes after the cover has gone.
      if (pageOf(this.router) !== begunOn) return true;
      if (accepted) await this.after.gotoOrders();
      else if (pg === 'one-pay') {
        await this.nav.navigateRoot(order ? `/checkout/${order.type}` : '/checkout', { replaceUrl: true });
      }
      return true;
    } catch (reason) {
      if (!isByItself) this.after.tellUnknown(reason);
      return false;
    } finally {
      void cover?.dismiss();
    }
  }

  /** The paid order, or undefined after a message that nothing was paid. Rejects when the outcome is unknown. */
  async outcome(
    pg: 'one-pay' | 'vnpt',
    queryParams: object,
    order: PlaceOrderRequest | null,
    how?: ReturnType<typeof answered>,
  ): Promise<AcceptedOrder | undefined> {
    const save = () => firstValueFrom(this.paymentService.saveResult(pg, queryParams, order, how));
    try {
      return await save().catch((reason: unknown) => {
        if (reason !== noAnswer) throw reason;
        return save();
      });
    } catch (reason) {
      const isTold = this.failures.isTold(reason);
      // The payment may have worked, and only its answer been lost.
      const accepted = await this.begunOrder.find();
      if (accepted) return accepted;
      // Still unknown: the gateway may report the payment later.
      if (reason === noAnswer) throw reason;
      // What asked quietly has shown nothing yet: asked aloud, the backend says why.
      if (how) return this.outcome(pg, queryParams, order);
      if (!isTold && pg === 'one-pay') void this.toastService.warningTopToast('결제에 실패 하였습니다');
      return undefined;
    }
  }
}
