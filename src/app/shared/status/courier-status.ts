import { Pipe, PipeTransform, inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';

const statuses: Record<string, { message: string; color: string }> = {
  ASSIGNING_DRIVER: { message: '드라이버를 찾는중입니다', color: 'tertiary' },
  ON_GOING: { message: '드라이버가 매칭되었습니다', color: 'blue' },
  PICKED_UP: { message: '픽업을 완료하였습니다', color: 'blue' },
  COMPLETED: { message: '배달이 완료되었습니다', color: 'cyan' },
  CANCELED: { message: '주문이 취소되었습니다|기사', color: 'danger' },
  REJECTED: { message: '주문이 거부되었습니다', color: 'danger' },
  EXPIRED: { message: '주문이 만료되었습니다', color: 'danger' },
};

@Pipe({ name: 'lalamoveStatusMessage' })
export class LalamoveStatusMessagePipe implements PipeTransform {
  private readonly translate = inject(TranslateService);

  transform(status: string | null | undefined): string {
    const known = statuses[status ?? ''];
    return known ? (this.translate.instant(known.message) as string) : '';
  }
}

@Pipe({ name: 'lalamoveStatusColor' })
export class LalamoveStatusColorPipe implements PipeTransform {
  transform(status: string | null | undefined): string {
    return statuses[status ?? '']?.color ?? 'medium';
  }
}
