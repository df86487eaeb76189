import { DecimalPipe } from '@angular/common';
import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { closeOutline, star, ticket, timeOutline } from 'ionicons/icons';

import { SoundService } from '@/core/feedback/sound-service';
import { MycurrencyPipe } from '@/core/format/mycurrency';
import { Icon } from '@/core/icon';
import { ViewService } from '@/core/market/view-service';
import { ShopListItem } from '@/core/records/shop-list-item';
import { RowPicture } from '@/shared/lists/row-picture';
import { ShopLink } from '@/shared/lists/shop-link';
import { BoldInMarkupPipe } from '@/shared/text/bold-prefix';
import { CountTransform } from '@/shared/text/count-transform';
import { Markup } from '@/shared/text/markup';
import { TranslateEtcPipe } from '@/shared/text/minutes';
import { ReplaceSpecialCharPipe } from '@/shared/text/plain-text';

/** One shop of a list. Every row is as tall as `--shop-row`. */
@Component({
  selector: 'app-shop-item',
  imports: [
    BoldInMarkupPipe,
    DecimalPipe,
    Icon,
    Markup,
    MycurrencyPipe,
    ReplaceSpecialCharPipe,
    RowPicture,
    ShopLink,
    TranslateEtcPipe,
    TranslatePipe,
  ],
  templateUrl: './shop-item.html',
  styleUrl: './shop-item.scss',
  host: { '[class.removable]': 'isRemoveStoreShop()', '[class.lines]': 'lines()', '[class.have-page]': 'havePage()' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ShopItem {
  private readonly countTransform = inject(CountTransform);
  private readonly soundService = inject(SoundService);
  private readonly viewService = inject(ViewService);

  readonly shop = input.required<ShopListItem>();
  readonly isRemoveStoreShop = input(false);
  readonly filterTag = input('');
  readonly havePage = input(false);
  readonly lines = input(true);
  /** Shows what the backend ranks by. */
  readonly isTest = input(false);

  protected readonly icons = { closeOutline, star, ticket, timeOutline };
  protected readonly manyReviews = computed(() => {
    const count = this.shop().comments_count ?? 0;
    return count > 1000 ? this.countTransform.commentCountText(count) : undefined;
  });

  /** Only as many as fit are shown, so the most important come first. */
  protected readonly chips = computed(() => {
    const shop = this.shop();
    const events = shop.event_count ?? 0;
    return [
      { text: shop.is_test && '테스트', color: '' },
      { text: shop.is_new && '신규', color: 'good' },
      { text: shop.is_card && '온라인결제', color: 'good' },
      { text: !shop.is_point && '포인트불가', color: '' },
      { text: shop.add_info_label, color: 'dark' },
      { text: shop.low_price_label, color: 'warn' },
      { text: shop.has_coupon && '쿠폰', color: 'blue' },
      { text: events > 0 && '이벤트', color: 'brand', count: events },
      { text: shop.can_packing && '포장', color: 'cyan' },
      { text: shop.is_door_to_door && '문앞배송', color: 'brand' },
    ].filter((chip): chip is { text: string; color: string; count?: number } => !!chip.text);
  });

  protected removeStoreShop(): void {
    void this.soundService.playSelection();
    void this.viewService.removeStoreShop(this.shop());
  }
}

/** As tall as a row is drawn: larger texts need more room. */
export function shopRowHeight(): number {
  return parseFloat(getComputedStyle(document.body).getPropertyValue('--shop-row')) || 140;
}
