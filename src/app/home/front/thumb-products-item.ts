import { DecimalPipe } from '@angular/common';
import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { Params } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { videocam } from 'ionicons/icons';

import { MycurrencyPipe } from '@/core/format/mycurrency';
import { Icon } from '@/core/icon';
import { Product } from '@/core/records/product';
import { ReplaceSpecialCharPipe } from '@/shared/text/plain-text';
import { ProductLink } from '@/shop/product/product-link';

import { MoreTile } from './more-tile';

/** A row of dishes on the home tab. */
@Component({
  selector: 'app-thumb-products-item',
  imports: [Icon, MoreTile, DecimalPipe, MycurrencyPipe, ProductLink, ReplaceSpecialCharPipe, TranslatePipe],
  template: `
    @for (product of products(); track product.id) {
      <a [appProductLink]="product">
        <span class="picture">
          <img
            [src]="product.thumb_url || 'assets/images/no-image.png'"
            alt=""
            width="125"
            height="125"
            loading="lazy"
          />
          <span class="label">{{ product.discount_price || product.price || 0 | mycurrency: product.currency }}</span>
          @if ((product.videos_count ?? 0) > 0) {
            <app-icon class="film" [icon]="icon" />
          }
          @if ((product.discount ?? 0) > 0) {
            <span class="off">{{ product.discount | number: '1.0-0' }}<small>%</small></span>
          }
        </span>
        <span class="name cut">{{ product.name ?? '' | replaceSpecialChar }}</span>
        @switch (subTitle()) {
          @case ('is_order') {
            <span class="sub now">{{ product.is_order ? ('지금배달가능' | translate) : '' }}</span>
          }
          @case ('limit_price') {
            <span class="sub muted">
              {{ '최소주문' | translate }} {{ product.limit_price ?? 0 | mycurrency: product.currency : '' : '' : 'K' }}
            </span>
          }
        }
      </a>
    }
    <app-more-tile [total]="total()" [link]="link()" [queryParams]="queryParams()" />
  `,
  styleUrl: './tiles.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ThumbProductsItem {
  protected readonly icon = videocam;

  readonly products = input<Product[]>([]);
  readonly total = input(0);
  readonly link = input('');
  readonly subTitle = input('');
  readonly queryParams = input<Params>();
}
