import { ChangeDetectionStrategy, Component, inject, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { copyOutline, shareSocialOutline } from 'ionicons/icons';

import { Icon } from '@/core/icon';
import { PopoverController } from '@/core/overlays/popover-controller';
import { Id } from '@/core/records/common';
import { Shell } from '@/platform/shell';
import { openPopover } from '@/shared/once/open-popover';

/** Passes an order, or an agency's job, on as text. */
@Component({
  selector: 'app-order-text-buttons',
  imports: [Icon, TranslatePipe],
  template: `
    <button class="round-button" type="button" [attr.aria-label]="'복사' | translate" (click)="open($event, 'copy')">
      <app-icon [icon]="icons.copyOutline" />
    </button>
    @if (isNative) {
      <button class="round-button" type="button" [attr.aria-label]="'공유' | translate" (click)="open($event, 'share')">
        <app-icon [icon]="icons.shareSocialOutline" />
      </button>
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class OrderTextButtons {
  private readonly popovers = inject(PopoverController);
  protected readonly isNative = inject(Shell).isNative;
  protected readonly icons = { copyOutline, shareSocialOutline };

  /** Nothing happens before there is an order. */
  readonly orderId = input<Id>();
  readonly jobId = input<Id>();

  protected async open(event: Event, type: 'copy' | 'share'): Promise<void> {
    const [orderId, deliveryOrderId] = [this.orderId(), this.jobId()];
    if (deliveryOrderId) {
      const { DeliveryOrderDetailOptionPopover } = await import('./delivery-order-detail-option-popover');
      await openPopover(this.popovers, DeliveryOrderDetailOptionPopover, event, { deliveryOrderId, type });
    } else if (orderId) {
      const { OrderDetailOptionPopover } = await import('./order-detail-option-popover');
      await openPopover(this.popovers, OrderDetailOptionPopover, event, { orderId, type });
    }
  }
}
