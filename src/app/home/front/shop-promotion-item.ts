import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { RouterLink } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';

import { Shop } from '@/core/records/shop';
import { ReplaceSpecialCharPipe } from '@/shared/text/plain-text';

@Component({
  selector: 'app-shop-promotion-item',
  imports: [ReplaceSpecialCharPipe, RouterLink, TranslatePipe],
  template: `
    <a class="card" [routerLink]="['/shops', shop().id]">
      <span class="head">
        @if (shop().thumb_url) {
          <img [src]="shop().thumb_url" alt="" width="44" height="44" loading="lazy" />
        }
        <span class="strong cut">{{ shop().name ?? '' | replaceSpecialChar }}</span>
        @if (shop().is_order_label; as label) {
          <span class="tag" [class]="shop().is_order_color ?? ''">{{ label | translate }}</span>
        }
        @if (shop().add_info_label; as label) {
          <span class="tag">{{ label | translate }}</span>
        }
        @if (shop().low_price_label; as label) {
          <span class="tag">{{ label | translate }}</span>
        }
      </span>
      @for (promotion of shop().promotions; track $index) {
        <span class="line cut">{{ promotion.text }}</span>
      }
    </a>
  `,
  styles: `
    :host {
      display: block;
      flex: none;
    }

    :host(.horizontal) {
      width: 300px;
    }

    a {
      display: block;
      height: 100%;
      padding: var(--space-3);
      color: inherit;
      text-decoration: none;
    }

    .head {
      display: flex;
      align-items: center;
      gap: var(--space-2);

      .strong {
        flex: 1;
      }
    }

    img {
      border-radius: var(--radius-input);
      object-fit: cover;
    }

    .line {
      display: block;
      margin-top: var(--space-2);
      color: var(--brand);
      font-size: var(--text-s);
      font-weight: var(--weight-strong);
    }
  `,
  host: { '[class.horizontal]': "type() === 'horizontal'" },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ShopPromotionItem {
  readonly shop = input.required<Shop>();
  readonly type = input<'full' | 'horizontal'>('full');
}
