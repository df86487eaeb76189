import { DecimalPipe } from '@angular/common';
import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';

import { FirstScreen } from '@/core/device/first-screen';
import { MycurrencyPipe } from '@/core/format/mycurrency';
import { Icon } from '@/core/icon';
import { Shop } from '@/core/records/shop';
import { ShopLink } from '@/shared/lists/shop-link';
import { star } from '@/shared/page/first-icons';
import { CountTransform } from '@/shared/text/count-transform';
import { Markup } from '@/shared/text/markup';

/** A shop with its pictures: one, two side by side, or a large one beside two small ones. */
@Component({
  selector: 'app-shop-card-item',
  imports: [DecimalPipe, Icon, Markup, MycurrencyPipe, ShopLink, TranslatePipe],
  templateUrl: './shop-card-item.html',
  styleUrl: './shop-card-item.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ShopCardItem {
  private readonly countTransform = inject(CountTransform);

  readonly shop = input.required<Shop>();
  /** The first cards come into view at once. The pictures of the others wait until the line is free. */
  readonly isFirst = input(false);

  protected readonly star = star;
  protected readonly firstScreen = inject(FirstScreen);
  protected readonly pictures = computed(() => this.shop().files?.slice(0, 3) ?? []);
  protected readonly manyReviews = computed(() => {
    const count = this.shop().comments_count ?? 0;
    return count > 1000 ? this.countTransform.commentCountText(count) : undefined;
  });
}
