import { ChangeDetectionStrategy, Component, computed, input, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';

import { Locale } from '@/core/records/common';
import { OrderTypeColorPipe } from '@/shared/status/order-status';
import { ItemNamesPipe } from '@/shared/text/item-names';
import { ReplaceHtmlTagsPipe } from '@/shared/text/plain-text';

import { LiveOrder, written } from './live-order';

/** Where a customer's order comes from, and what it is. With `opens`, the card around it leads to the order. */
@Component({
  selector: 'app-order-heading',
  imports: [ItemNamesPipe, OrderTypeColorPipe, ReplaceHtmlTagsPipe, TranslatePipe],
  template: `
    @let order = this.order();
    <img [src]="order.shop?.thumb_url || 'assets/images/no-image.png'" alt="" width="52" height="52" loading="lazy" />
    <button class="card-link" type="button" [disabled]="!opens()" (click)="opened.emit()">
      <strong class="cut">{{ (shopName() | replaceHtmlTags) || order.shop?.name }}</strong>
      <span class="cut muted">{{ (itemNames() | replaceHtmlTags) || (order.items | itemNames) }}</span>
    </button>
    <span class="tag" [class]="order.type | orderTypeColor">{{ order.order_label ?? '' | translate }}</span>
  `,
  styles: `
    :host {
      display: flex;
      align-items: center;
      gap: var(--space-3);
    }

    img {
      flex: none;
      border-radius: var(--radius-picture);
      object-fit: cover;
    }

    .card-link {
      flex: 1;
    }

    strong {
      font-size: var(--text-l);
    }

    .tag {
      flex: none;
      align-self: start;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class OrderHeading {
  readonly order = input.required<LiveOrder>();
  readonly locale = input<Locale>();
  readonly opens = input(true);
  readonly opened = output();

  protected readonly shopName = computed(() => written(this.order().shop_name_locale_messages, this.locale()));
  protected readonly itemNames = computed(() => written(this.order().items_name_locale_messages, this.locale()));
}
