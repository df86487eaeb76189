import { ChangeDetectionStrategy, Component, inject, input } from '@angular/core';

import { Id, Locale } from '@/core/records/common';
import { DeliveryOrderService } from '@/core/transactions/delivery-order-service';
import { busy } from '@/shared/once/busy';
import { CopyService } from '@/shared/outside/copy-service';
import { SocialSharingService } from '@/shared/share/social-sharing-service';

import { TextLanguages } from './text-languages';

/** An agency's job written out. It stays open: the agency may need the text in more than one language. */
@Component({
  selector: 'app-delivery-order-detail-option-popover',
  imports: [TextLanguages],
  template: `<app-text-languages [disabled]="loading()" (chosen)="selectLocale($event)" />`,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DeliveryOrderDetailOptionPopover {
  private readonly copyService = inject(CopyService);
  private readonly deliveryOrderService = inject(DeliveryOrderService);
  private readonly socialSharingService = inject(SocialSharingService);

  readonly deliveryOrderId = input.required<Id>();
  readonly type = input<'copy' | 'share'>('copy');

  protected readonly loading = busy();

  protected async selectLocale(locale: Locale): Promise<void> {
    try {
      const id = this.deliveryOrderId();
      const text = this.loading.run(() => this.deliveryOrderService.getByIdLocaleMessage(id, locale));
      if (this.type() === 'copy') await this.copyService.copyText(text);
      else await this.socialSharingService.shareMessage(await text);
    } catch {
      // The user has seen the error, and another language may do.
    }
  }
}
