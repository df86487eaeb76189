import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { IonContent } from '@ionic/angular/ion-content';

import { PageHeader } from '@/shared/lists/page-header';

import { PaymentReturn } from './payment-return';

/** Shows for as long as it takes to finish the order. */
@Component({
  selector: 'app-one-pay-result',
  imports: [IonContent, PageHeader],
  template: `
    <ion-header appPage="결제결과" />
    <ion-content class="padded">
      <p>{{ params['vpc_TxnResponseCode'] }} {{ params['vpc_Message'] }}</p>
    </ion-content>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class OnePayResultPage {
  protected readonly params = inject(ActivatedRoute).snapshot.queryParams;

  constructor() {
    const text = '결제를 마무리하는 중입니다. 잠시만 기다려주세요';
    void inject(PaymentReturn).save('one-pay', this.params, text);
  }
}

@Component({
  selector: 'app-vnpt-result',
  imports: [IonContent, PageHeader],
  template: `
    <ion-header appPage="결제결과" />
    <ion-content class="padded">
      <p>{{ params['resultCd'] }} {{ params['resultMsg'] }}</p>
    </ion-content>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class VnptResultPage {
  protected readonly params = inject(ActivatedRoute).snapshot.queryParams;

  constructor() {
    void inject(PaymentReturn).save('vnpt', this.params, '결제 진행중입니다. 잠시만 기다려주세요');
  }
}
