import { ChangeDetectionStrategy, Component, computed, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { chevronDown, chevronUp } from 'ionicons/icons';

import { Icon } from '@/core/icon';
import { Shop } from '@/core/records/shop';
import { LinkRow } from '@/shop-manage/catalogue/fields/link-row';

/** A shop of a list. Whether its states are folded out stays with the row for as long as the list holds it. */
export type ManagedShop = Partial<Shop> & { toggle?: boolean };

/** A shop with all that decides whether it can be ordered from, and links to its menu, areas, reviews and so on. */
@Component({
  selector: 'app-manage-shop-item',
  imports: [Icon, LinkRow, TranslatePipe],
  templateUrl: './manage-shop-item.html',
  styleUrl: './manage-shop-item.scss',
  host: { class: 'card' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ManageShopItem {
  readonly shop = input.required<ManagedShop>();
  protected readonly icons = { chevronDown, chevronUp };

  protected readonly states = computed(() => {
    const shop = this.shop();
    return [
      { text: '승인상태', isGood: shop.is_approve },
      { text: '상점공개', isGood: shop.is_display },
      { text: '채팅주문', isGood: !shop.closed_delivery },
      { text: '영업시간', isGood: shop.on_sale_time },
      { text: '배달영업시간', isGood: shop.on_delivery },
      { text: '브레이크타임', isGood: !shop.on_break },
      { text: '휴무일상태', isGood: !shop.is_holiday },
      { text: '요일별 휴무', isGood: !shop.is_weekly_holiday },
      { text: '영업스위치', isGood: !shop.holiday },
      { text: '배달영업스위치', isGood: !shop.disabled_delivery },
    ];
  });

  protected fold(shop: ManagedShop): void {
    shop.toggle = !shop.toggle;
  }
}
