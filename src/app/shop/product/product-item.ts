import { DecimalPipe } from '@angular/common';
import { ChangeDetectionStrategy, Component, inject, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { closeOutline } from 'ionicons/icons';

import { SoundService } from '@/core/feedback/sound-service';
import { MycurrencyPipe } from '@/core/format/mycurrency';
import { Icon } from '@/core/icon';
import { ViewService } from '@/core/market/view-service';
import { Product } from '@/core/records/product';
import { RowPicture } from '@/shared/lists/row-picture';
import { ReplaceSpecialCharPipe } from '@/shared/text/plain-text';

import { ProductLink } from './product-link';

/** A product in lists of several shops, with what its shop adds. */
export type ListedProduct = Product & { distance?: number; is_order_label?: string; is_order_color?: string };

/** How tall each row is; long lists count on it. */
export const productItemHeight = 126;

/** One product of any shop. */
@Component({
  selector: 'app-product-item',
  imports: [DecimalPipe, Icon, MycurrencyPipe, ProductLink, ReplaceSpecialCharPipe, RowPicture, TranslatePipe],
  templateUrl: './product-item.html',
  styleUrl: './product-item.scss',
  host: { '[style.height.px]': 'height' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ProductItem {
  private readonly soundService = inject(SoundService);
  private readonly viewService = inject(ViewService);
  protected readonly height = productItemHeight;
  protected readonly closeOutline = closeOutline;

  readonly product = input.required<ListedProduct>();
  readonly isRemoveStoreProduct = input(false);
  /** Shows what the backend ranks by. */
  readonly isTest = input(false);

  protected removeStoreProduct(): void {
    void this.soundService.playSelection();
    void this.viewService.removeStoreProduct(this.product());
  }
}
