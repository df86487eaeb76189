import { ChangeDetectionStrategy, Component, inject, input } from '@angular/core';

import { OwnOverlay } from '@/core/overlays/own-overlay';
import { Id, Locale } from '@/core/records/common';
import { OrderService } from '@/core/transactions/order-service';
import { busy } from '@/shared/once/busy';
import { CopyService } from '@/shared/outside/copy-service';
import { SocialSharingService } from '@/shared/share/social-sharing-service';

import { TextLanguages } from './text-languages';

/** Passes the order on as text, in the language of its reader. */
@Component({
  selector: 'app-order-detail-option-popover',
  imports: [TextLanguages],
  template: `<app-text-languages [disabled]="loading()" (chosen)="choose($event)" />`,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class OrderDetailOptionPopover {
  private readonly copyService = inject(CopyService);
  private readonly orderService = inject(OrderService);
  private readonly overlay = inject(OwnOverlay);
  private readonly socialSharingService = inject(SocialSharingService);

  readonly orderId = input.required<Id>();
  readonly type = input<'copy' | 'share'>('copy');

  protected readonly loading = busy();

  protected async choose(locale: Locale): Promise<void> {
    try {
      const text = this.loading.run(() => this.orderService.getByIdLocaleMessage(this.orderId(), locale));
      if (this.type() === 'copy') await this.copyService.copyText(text);
      const message = await text;
      // A share sheet can't come up while something else closes.
      await this.overlay.close();
      if (this.type() === 'share') await this.socialSharingService.shareMessage(message);
    } catch {
      // The user has seen the error, and another language may do.
    }
  }
}
