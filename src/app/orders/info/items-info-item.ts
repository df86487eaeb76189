import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';

import { MycurrencyPipe } from '@/core/format/mycurrency';
import { Order } from '@/core/records/order';
import { ChatUtil } from '@/shared/rights/chat-util';
import { TranslateEtcPipe } from '@/shared/text/minutes';

import { lineAmount, optionAmount } from '../amounts';

/** What was ordered and what it came to. Nothing is added up here: the amounts are those of the order. */
@Component({
  selector: 'app-items-info-item',
  imports: [MycurrencyPipe, TranslateEtcPipe, TranslatePipe],
  templateUrl: './items-info-item.html',
  styleUrl: './info-card.scss',
  styles: `
    li {
      display: grid;
      gap: var(--space-1);
    }

    .gifts {
      margin-top: var(--space-3);
    }

    .amounts {
      margin: var(--space-4) 0;
      padding-block: var(--space-4);
      border-block: 1px solid var(--line);
    }

    .way {
      margin-bottom: var(--space-4);
      color: var(--muted);
      font-size: var(--text-s);
    }

    .total {
      align-items: center;
      font-weight: var(--weight-bold);

      strong {
        color: var(--brand);
        font-size: var(--text-2xl);
      }
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ItemsInfoItem {
  private readonly chatUtil = inject(ChatUtil);
  readonly order = input.required<Partial<Order>>();

  protected readonly lineAmount = lineAmount;
  protected readonly optionAmount = optionAmount;
  protected readonly total = computed(() => this.chatUtil.orderGrandTotal(this.order()));
  protected readonly hasGrabPrice = computed(() => !!Number(this.order().grab_price ?? 0));
  protected readonly way = computed(() => {
    const { type, is_pickup, ship } = this.order();
    const isBrought = type === 'delivery' || (type === 'reservation' && is_pickup);
    const { delivery_duration_text: duration, delivery_distance_text: distance } = ship ?? {};
    return isBrought && duration && distance ? { duration, distance } : undefined;
  });
}
