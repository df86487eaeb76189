import { inject } from '@angular/core';
import { Router } from '@angular/router';

import { ShopEventService } from '@/core/events/shop-event-service';
import { AlertService } from '@/core/feedback/alert-service';
import { Id } from '@/core/records/common';

/** Asks whether to go back to the shop for more, since it doesn't deliver so little. Call it where a class is built. */
export function gotoShopConfirm(): (shopId: Id | undefined) => void {
  const alertService = inject(AlertService);
  const router = inject(Router);
  const shopEventService = inject(ShopEventService);
  return (shopId) =>
    void alertService.confirm(
      '이 상점엔 배달 가능 한 최소 금액이 있어요',
      () => {
        shopEventService.publishReloadChanged();
        void router.navigate(['/shops', shopId]);
      },
      '메뉴를 더 담으러 가시겠습니까?',
      '담으러가기',
    );
}
