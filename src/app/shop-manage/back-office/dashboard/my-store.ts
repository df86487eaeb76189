import { DecimalPipe } from '@angular/common';
import { ChangeDetectionStrategy, Component, computed, input, output, signal } from '@angular/core';
import { RouterLink } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { powerOutline } from 'ionicons/icons';

import { Icon } from '@/core/icon';
import { DateToDayPipe } from '@/shared/text/date-to-day';

import { ManagedShop } from './manage-shop-item';

/** The switches with which an owner stops all sales, or only what leaves the house. */
export type SalesKind = 'holiday' | 'disabled_delivery';

export const switchTexts: Record<SalesKind, string[]> = {
  holiday: ['업장 영업 상태'],
  disabled_delivery: ['배달', '포장', '예약'],
};

/** The owner's shops, one at a time: their biz money, and whether they sell. */
@Component({
  selector: 'app-my-store',
  imports: [DateToDayPipe, DecimalPipe, Icon, RouterLink, TranslatePipe],
  templateUrl: './my-store.html',
  styleUrl: './my-store.scss',
  host: { class: 'card' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class MyStore {
  protected readonly powerIcon = powerOutline;
  protected readonly switchTexts = switchTexts;

  readonly shops = input.required<ManagedShop[]>();
  /** A switch is on its way: until it has answered, none moves. */
  readonly submitting = input(false);
  readonly switched = output<{ shop: ManagedShop; kind: SalesKind }>();

  protected readonly position = signal(0);
  protected readonly shop = computed((): ManagedShop | undefined => this.shops()[this.position()]);
  protected readonly switches = computed(() => {
    const { holiday, disabled_delivery } = this.shop() ?? {};
    return [
      { kind: 'holiday' as const, isOn: !holiday },
      { kind: 'disabled_delivery' as const, isOn: !disabled_delivery },
    ];
  });
}
