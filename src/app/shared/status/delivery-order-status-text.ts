import { Pipe, PipeTransform, inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';

const words: Record<string, string> = {
  pending: '주문접수',
  reception: '주문확인',
  processing: '배달수락',
  completed: '배달완료',
};

/** The status of an agency's delivery order. */
@Pipe({ name: 'deliveryOrderStatusText' })
export class DeliveryOrderStatusTextPipe implements PipeTransform {
  private readonly translate = inject(TranslateService);

  transform(status: string): string {
    return words[status] ? (this.translate.instant(words[status]) as string) : status;
  }
}
