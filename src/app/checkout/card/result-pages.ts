import { ChangeDetectionStrategy, Component, inject, signal } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { IonContent } from '@ionic/angular/ion-content';

import { Empty, EmptyState } from '@/shared/lists/empty';
import { PageHeader } from '@/shared/page/page-header';

import { PaymentReturn } from './payment-return';

/** Shows for as long as it takes to finish the order. */
@Component({
  selector: 'app-one-pay-result',
  imports: [Empty, IonContent, PageHeader],
  template: `
    <ion-header appPage="결제결과" />
    <ion-content class="padded">
      <p>{{ params['vpc_TxnResponseCode'] }} {{ params['vpc_Message'] }}</p>
      @if (failed()) {
        <app-empty [empty]="failure" (AddComment)="save()" />
      }
    </ion-content>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class OnePayResultPage {
  private readonly paymentReturn = inject(PaymentReturn);
  protected readonly params = inject(ActivatedRoute).snapshot.queryParams;
  protected readonly failed = signal(false);
  protected readonly failure: EmptyState = {
    title: '주문정보를 가져올수 없어요',
    button_text: '다시가져오기',
    button_event: 'add_comment',
  };

  constructor() {
    void this.save();
  }

  protected async save(): Promise<void> {
    this.failed.set(false);
    const text = '결제를 마무리하는 중입니다. 잠시만 기다려주세요';
    this.failed.set(!(await this.paymentReturn.save('one-pay', this.params, text)));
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
