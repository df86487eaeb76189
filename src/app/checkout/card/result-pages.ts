import { ChangeDetectionStrategy, Component, inject, signal } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { IonContent } from '@ionic/angular/ion-content';

import { Empty, EmptyState } from '@/shared/lists/empty';
import { leaving } from '@/shared/once/way-back';
import { PageHeader } from '@/shared/page/page-header';

import { PaymentReturn } from './payment-return';

const askAgain = 20_000;

/** Goes on by itself until the outcome is known: the shop doesn't hear of a paid order before. */
function finishing(pg: 'one-pay' | 'vnpt', text: string) {
  const paymentReturn = inject(PaymentReturn);
  const params = inject(ActivatedRoute).snapshot.queryParams;
  const isLeft = leaving();
  const failed = signal(false);
  let next: ReturnType<typeof setTimeout> | undefined;
  const save = async (isByItself = false) => {
    if (!isByItself) failed.set(false);
    const isKnown = await paymentReturn.save(pg, params, text, isByItself).catch((error: unknown) => {
      // A phone that has just woken up may not read at first.
      console.warn('payment', error);
      return false;
    });
    failed.set(!isKnown);
    clearTimeout(next);
    if (failed()) next = setTimeout(() => !isLeft() && failed() && void save(true), askAgain);
  };
  void save();
  return { params, failed: failed.asReadonly(), save };
}

/** Shows for as long as it takes to finish the order. */
@Component({
  selector: 'app-one-pay-result',
  imports: [Empty, IonContent, PageHeader],
  template: `
    <ion-header appPage="결제결과" />
    <ion-content class="padded">
      <p>{{ payment.params['vpc_TxnResponseCode'] }} {{ payment.params['vpc_Message'] }}</p>
      @if (payment.failed()) {
        <app-empty [empty]="failure" (AddComment)="payment.save()" />
      }
    </ion-content>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class OnePayResultPage {
  protected readonly payment = finishing('one-pay', '결제를 마무리하는 중입니다. 잠시만 기다려주세요');
  protected readonly failure: EmptyState = {
    title: '주문정보를 가져올수 없어요',
    button_text: '다시가져오기',
    button_event: 'add_comment',
  };
}

@Component({
  selector: 'app-vnpt-result',
  imports: [IonContent, PageHeader],
  template: `
    <ion-header appPage="결제결과" />
    <ion-content class="padded">
      <p>{{ payment.params['resultCd'] }} {{ payment.params['resultMsg'] }}</p>
    </ion-content>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class VnptResultPage {
  protected readonly payment = finishing('vnpt', '결제 진행중입니다. 잠시만 기다려주세요');
}
