import { Injectable, inject } from '@angular/core';
import { firstValueFrom } from 'rxjs';

import { environment } from '@/core/environment';
import { LoadingService } from '@/core/feedback/loading-service';
import { pause } from '@/core/pause';
import { OrderStorage } from '@/core/transactions/order-storage';
import { UserService } from '@/core/user/user-service';
import { BrowserWindow } from '@/platform/browser-window';
import { Shell } from '@/platform/shell';
import { InAppBrowserService } from '@/shared/outside/in-app-browser-service';
import { Transform } from '@/shared/text/transform';

import { AfterPlacing } from '../placing/after-placing';
import { Agreed, BegunOrder } from '../placing/begun-order';
import { followGateway, isReturn, isWithGateway } from './gateway-window';
import { PaymentReturn } from './payment-return';
import { AcceptedOrder, PaymentService } from './payment-service';

/** Pays an order at the card gateway: in a window over the native app, or by leaving the web app. */
@Injectable({ providedIn: 'root' })
export class CardPayment {
  private readonly after = inject(AfterPlacing);
  private readonly begunOrder = inject(BegunOrder);
  private readonly browser = inject(BrowserWindow);
  private readonly inAppBrowserService = inject(InAppBrowserService);
  private readonly loadingService = inject(LoadingService);
  private readonly orderStorage = inject(OrderStorage);
  private readonly paymentReturn = inject(PaymentReturn);
  private readonly paymentService = inject(PaymentService);
  private readonly shell = inject(Shell);
  private readonly transform = inject(Transform);
  private readonly userService = inject(UserService);

  /**
   * Resolves to the paid order; to undefined when nothing was paid, or when a browser leaves for the gateway. Rejects
   * when the backend refuses the order, which has been shown by then. Who has left the checkout by the time the gateway
   * could open isn't taken there: they may be changing the cart.
   */
  onlineCardOrder(agreed: Agreed, isLeft: () => boolean): Promise<AcceptedOrder | undefined> {
    return this.shell.isNative ? this.appCardPayment(agreed, isLeft) : this.webCardPayment(agreed, isLeft);
  }

  private async appCardPayment(agreed: Agreed, isLeft: () => boolean) {
    const domain = await this.covered('결제 준비중입니다', () => this.openInvoice(agreed, 'app', isLeft));
    if (!domain) return undefined;
    const last = await followGateway(this.inAppBrowserService.payment(domain));
    // Unpaid, it seems. Who was too quick for the way back hears of their order a little later.
    if (isWithGateway(last)) return void this.after.learnLater();
    if (!isReturn(last)) return this.covered('', () => this.unlessUnknown(this.findPaid()));
    const answer = this.transform.getQueryStringParams(last);
    return this.covered('결제를 마무리하는 중입니다. 잠시만 기다려주세요', () =>
      this.unlessUnknown(this.paymentReturn.outcome('one-pay', answer, agreed.order)),
    );
  }

  private async webCardPayment(agreed: Agreed, isLeft: () => boolean) {
    const domain = await this.openInvoice(agreed, environment.appUrl, isLeft);
    if (!domain) return undefined;
    await this.userService.saveOrderShipCache(agreed.ship);
    await this.browser.openHere(domain);
    return undefined;
  }

  /** Resolves to the gateway's address. */
  private async openInvoice(agreed: Agreed, back: string, isLeft: () => boolean) {
    const { domain, order_invoice_id } = await firstValueFrom(
      this.paymentService.getPaymentData('one_pay', agreed.order, { ...agreed.card, domain: back }),
    );
    if (isLeft()) return undefined;
    await this.begunOrder.begin(agreed, order_invoice_id);
    // For the page to which the gateway returns. Phones come there, too, if the app was closed meanwhile.
    await this.orderStorage.setOrderCache(agreed.order);
    return domain;
  }

  /** Waits first: the gateway reports payments to the backend a little later, and some much later. */
  private async findPaid(): Promise<AcceptedOrder | undefined> {
    await pause(3000);
    const accepted = await this.begunOrder.find();
    if (!accepted) this.after.learnLater();
    return accepted;
  }

  private async unlessUnknown(outcome: Promise<AcceptedOrder | undefined>): Promise<AcceptedOrder | undefined> {
    try {
      return await outcome;
    } catch (reason) {
      this.after.tellUnknown(reason);
      return undefined;
    }
  }

  private async covered<T>(text: string, work: () => Promise<T>): Promise<T> {
    const cover = await this.loadingService.presentLoading(text);
    try {
      return await work();
    } finally {
      void cover.dismiss();
    }
  }
}
