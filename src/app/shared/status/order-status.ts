import { Pipe, PipeTransform, inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';

import { OrderStatus, orderStatus } from '@/core/records/order-status';

const { cancelled, received, confirmed, preparing, delivering, arrived, completed } = orderStatus;

type Status = number | string | null | undefined;
type Sentence = string | ((type: string | null, isPickup: unknown) => string);

/** Undefined for an unknown status. */
const entry = <T>(table: Record<OrderStatus, T>, status: Status) =>
  (table as Record<string, T | undefined>)[String(status)];

const sentences: Record<OrderStatus, Sentence> = {
  [cancelled]: '주문이 취소되었습니다',
  [received]: '주문이 접수되었습니다',
  [confirmed]: '주문이 확인 되었습니다',
  [preparing]: '상품을 준비중입니다',
  [delivering]: (type) => (type === 'reservation' ? '직원이 출발하였습니다' : '배달을 시작 하였습니다'),
  [arrived]: (type, isPickup) => {
    if (type === 'delivery' || (type === 'reservation' && isPickup)) return '직원이 고객님이 계신곳에 도착했습니다';
    return type === 'packing' ? '포장 준비가 완료되었습니다' : '예약 준비가 완료되었습니다';
  },
  [completed]: (type) => (type === 'delivery' ? '배달이 완료되었습니다' : '서비스가 완료 되었습니다'),
};

/** What an order's status means to its customer, by the way the order reaches them. */
@Pipe({ name: 'fixedOrderStatusLabel' })
export class FixedOrderStatusLabelPipe implements PipeTransform {
  private readonly translate = inject(TranslateService);

  transform(status: Status, type: string | null = 'delivery', isPickup: boolean | number | null = true): string {
    const sentence = entry(sentences, status) ?? '주문대기';
    return this.translate.instant(typeof sentence === 'string' ? sentence : sentence(type, isPickup)) as string;
  }
}

const colors: Record<OrderStatus, string> = {
  [cancelled]: 'danger',
  [received]: 'tertiary',
  [confirmed]: 'blue',
  [preparing]: 'blue',
  [delivering]: 'blue',
  [arrived]: 'blue',
  [completed]: 'cyan',
};

@Pipe({ name: 'orderStatusColor' })
export class OrderStatusColorPipe implements PipeTransform {
  transform(status: Status): string {
    return entry(colors, status) ?? 'medium';
  }
}

@Pipe({ name: 'orderTypeColor' })
export class OrderTypeColorPipe implements PipeTransform {
  transform(type: string | null | undefined): string {
    return type === 'reservation' ? 'blue' : type === 'packing' ? 'cyan' : 'primary';
  }
}

const wordings: Record<string, [from: string, to: string][]> = {
  reservation: [
    ['배달정보', '예약정보'],
    ['배달주문하기', '예약주문하기'],
    ['배달비', '픽업비'],
  ],
  packing: [
    ['배달정보', '고객정보'],
    ['배달주문하기', '포장주문하기'],
  ],
};

/** Rewords a key about delivery for orders that aren't delivered, then translates it. */
@Pipe({ name: 'orderTypeLabel' })
export class OrderTypeLabelPipe implements PipeTransform {
  private readonly translate = inject(TranslateService);

  transform(key: string, type: string | null | undefined): string {
    const reworded = (wordings[type ?? ''] ?? []).reduce((text, [from, to]) => text.replace(from, to), key);
    return reworded && (this.translate.instant(reworded) as string);
  }
}
