import { Injectable, inject } from '@angular/core';
import { Router } from '@angular/router';
import { firstValueFrom } from 'rxjs';

import { environment } from '@/core/environment';
import { Failures } from '@/core/feedback/failures';
import { LoadingService } from '@/core/feedback/loading-service';
import { ToastService } from '@/core/feedback/toast-service';
import { StorageService } from '@/core/storage/storage-service';
import { BrowserWindow } from '@/platform/browser-window';
import { Shell } from '@/platform/shell';
import { pageOf } from '@/shared/once/way-back';
import { InAppBrowserService } from '@/shared/outside/in-app-browser-service';
import { Transform } from '@/shared/text/transform';

import { followGateway, isReturn } from './gateway-window';
import { AuthResult, GatewayAnswer, PaymentService } from './payment-service';

export type NewCardKind = 'INTERCARD' | 'DOMESTIC';

const key = 'tovelo:card_gateway';

export const registrationFailed = '카드 확인에 실패하였습니다. 에러 코드와 함께 고객센터에 문의 부탁드립니다';

/** Keeps a card for later: the gateway reserves a small amount on it and gives it back. */
@Injectable({ providedIn: 'root' })
export class CardRegistration {
  private readonly browser = inject(BrowserWindow);
  private readonly inAppBrowserService = inject(InAppBrowserService);
  private readonly loadingService = inject(LoadingService);
  private readonly failures = inject(Failures);
  private readonly paymentService = inject(PaymentService);
  private readonly router = inject(Router);
  private readonly shell = inject(Shell);
  private readonly storage = inject(StorageService);
  private readonly toastService = inject(ToastService);
  private readonly transform = inject(Transform);

  /** Resolves to whether the list of cards may have changed. A browser has left for the gateway by then. */
  openOnePayAuth(cardList: NewCardKind): Promise<boolean> {
    return this.shell.isNative ? this.appOnePayAuth(cardList) : this.webOnePayAuth(cardList);
  }

  /** Whether this answers the last card registration, not a payment. Each visit to the gateway has its own number. */
  async isAnswer({ vpc_MerchTxnRef }: GatewayAnswer): Promise<boolean> {
    return !!vpc_MerchTxnRef && !!(await this.storage.getText(key))?.includes(vpc_MerchTxnRef);
  }

  async save(queryParams: object): Promise<AuthResult['auth_refund_result'] | undefined> {
    const cover = await this.loadingService.presentLoading('카드를 등록 중입니다. 잠시만 기다려주세요');
    try {
      const { auth_refund_result } = await firstValueFrom(this.paymentService.saveAuthResult('one-pay', queryParams));
      if (auth_refund_result.success) void this.toastService.successTopToast('카드 등록이 완료되었습니다');
      else void this.toastService.warningMiddleToast(registrationFailed);
      return auth_refund_result;
    } catch (reason) {
      this.failures.tell(reason, { creates: true });
      return undefined;
    } finally {
      void cover.dismiss();
    }
  }

  private async appOnePayAuth(card_list: NewCardKind): Promise<boolean> {
    const cover = await this.loadingService.presentLoading('카드 등록을 준비하고 있습니다');
    const domain = await this.gateway('app', card_list).finally(() => void cover.dismiss());
    if (!domain) return false;
    // A bank's app may close this one. The gateway then reopens it at the page for order payments.
    await this.storage.set(key, domain);
    const last = await followGateway(this.inAppBrowserService.payment(domain));
    return isReturn(last) && !!(await this.save(this.transform.getQueryStringParams(last)));
  }

  private async webOnePayAuth(card_list: NewCardKind): Promise<boolean> {
    const domain = await this.gateway(environment.appUrl, card_list);
    if (domain) await this.browser.openHere(domain);
    return false;
  }

  /** Resolves to the gateway's address, unless people have gone on to another page by then. */
  private async gateway(domain: string, card_list: NewCardKind): Promise<string | undefined> {
    const begunOn = pageOf(this.router);
    try {
      const answer = await firstValueFrom(this.paymentService.getAuthData('one_pay', { domain, card_list }));
      return pageOf(this.router) === begunOn ? answer.domain : undefined;
    } catch (reason) {
      this.failures.tell(reason);
      return undefined;
    }
  }
}
