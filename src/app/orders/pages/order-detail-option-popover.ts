import { ChangeDetectionStrategy, Component, OnInit, inject, input, signal } from '@angular/core';
import { IonSpinner } from '@ionic/angular/ion-spinner';
import { PopoverController } from '@ionic/angular/popover-controller';
import { TranslatePipe } from '@ngx-translate/core';

import { CodeGroupOption } from '@/core/records/code-group';
import { Id, Locale } from '@/core/records/common';
import { OrderService } from '@/core/transactions/order-service';
import { busy } from '@/shared/once/busy';
import { CopyService } from '@/shared/outside/copy-service';
import { SocialSharingService } from '@/shared/share/social-sharing-service';
import { CodeGroupService } from '@/shared/small/code-group-service';

/** The order written out, in the language of whoever is to read it. */
@Component({
  selector: 'app-order-detail-option-popover',
  imports: [IonSpinner, TranslatePipe],
  template: `
    <ul class="rows">
      @for (lang of langs(); track lang.value) {
        <li>
          <button class="row" type="button" [disabled]="loading()" (click)="choose(lang)">
            {{ lang.label | translate }}
          </button>
        </li>
      } @empty {
        @if (waiting()) {
          <li class="row"><ion-spinner /></li>
        }
      }
    </ul>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class OrderDetailOptionPopover implements OnInit {
  private readonly codeGroupService = inject(CodeGroupService);
  private readonly copyService = inject(CopyService);
  private readonly orderService = inject(OrderService);
  private readonly popovers = inject(PopoverController);
  private readonly socialSharingService = inject(SocialSharingService);

  readonly orderId = input.required<Id>();
  readonly type = input<'copy' | 'share'>('copy');

  protected readonly langs = signal<CodeGroupOption[]>([]);
  protected readonly waiting = signal(true);
  protected readonly loading = busy();

  ngOnInit(): void {
    this.codeGroupService.getCodeGroupsByIdMulti(['lang']).subscribe({
      next: ({ lang = [] }) => this.langs.set(lang),
      error: () => this.waiting.set(false),
    });
  }

  protected async choose({ value }: CodeGroupOption): Promise<void> {
    try {
      const text = await this.loading.run(() =>
        this.orderService.getByIdLocaleMessage(this.orderId(), value as Locale),
      );
      // A share sheet can't come up while something else closes.
      await this.popovers.dismiss();
      if (this.type() === 'copy') await this.copyService.copyText(text);
      else await this.socialSharingService.shareMessage(text);
    } catch {
      // It has been told, and another language may do.
    }
  }
}
