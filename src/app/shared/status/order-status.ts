import { Pipe, PipeTransform, inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';

type Status = number | string | null | undefined;

const sentences: Record<string, string> = {
  0: '주문이 취소되었습니다',
  1: '주문이 접수되었습니다',
  2: '주문이 확인 되었습니다',
  3: '상품을 준비중입니다',
  4: '배달을 시작 하였습니다',
};

function sentence(status: Status, type: string | null, isPickup: unknown): string {
  const code = String(status);
  if (code === '5') {
    if (type === 'delivery' || (type === 'reservation' && isPickup)) return '직원이 고객님이 계신곳에 도착했습니다';
    return type === 'packing' ? '포장 준비가 완료되었습니다' : '예약 준비가 완료되었습니다';
  }
  if (code === '6') return type === 'delivery' ? '배달이 완료되었습니다' : '서비스가 완료 되었습니다';
  return sentences[code] ?? '주문대기';
}

/** What an order's status means to its customer, by the way the order reaches them. */
@Pipe({ name: 'fixedOrderStatusLabel' })
export class FixedOrderStatusLabelPipe implements PipeTransform {
  private readonly translate = inject(TranslateService);

  transform(status: Status, type: string | null = 'delivery', isPickup: boolean | number | null = true): string {
    return this.translate.instant(sentence(status, type, isPickup)) as string;
  }
}

const colors: Record<string, string> = {
  0: 'danger',
  1: 'tertiary',
  2: 'blue',
  3: 'blue',
  4: 'blue',
  5: 'blue',
  6: 'cyan',
};

@Pipe({ name: 'orderStatusColor' })
export class OrderStatusColorPipe implements PipeTransform {
  transform(status: Status): string {
    return colors[String(status)] ?? 'medium';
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
