import { Pipe, PipeTransform, inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';

/** The name of each way to pay. */
export const paymentMethods = {
  'meet-cash': '만나서 현금결제',
  'meet-card': '만나서 카드결제',
  'online-card': '온라인 결제',
  'bank-transfer': '계좌이체',
  gcash: 'GCASH',
};

/** The ways to pay that a shop or an order has. */
@Pipe({ name: 'paymentMethodToText' })
export class PaymentMethodToTextPipe implements PipeTransform {
  private readonly translate = inject(TranslateService);

  transform(codes: string | readonly string[] | null | undefined): string {
    return Object.entries(paymentMethods).reduce(
      (text, [code, word]) => text.replace(code, () => this.translate.instant(word) as string),
      (typeof codes === 'string' ? codes.split(',') : (codes ?? [])).join(', '),
    );
  }
}
