import { DecimalPipe } from '@angular/common';
import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { chevronForward } from 'ionicons/icons';

import { Icon } from '@/core/icon';
import { Id } from '@/core/records/common';
import { ProductCategory } from '@/core/records/product';
import { Markup } from '@/shared/text/markup';

import { CategoryHoursPipe } from './hours';

/** A part of the menu as a row that leads into it. */
@Component({
  selector: 'app-product-category-item',
  imports: [CategoryHoursPipe, DecimalPipe, Icon, Markup, TranslatePipe],
  template: `
    @let category = productCategory();
    <span>
      <span class="name cut-2">{{ category.name }}</span>
      @if (category.desc; as text) {
        <small class="muted" [appMarkup]="text | translate"></small>
      }
      @if (category | categoryHours; as hours) {
        <small class="muted">{{ '주문 가능 시간' | translate }} {{ hours }}</small>
      }
    </span>
    <span class="end">
      @if (category.new_products_count) {
        <span class="tag good">{{ '신규상품' | translate }}</span>
      }
      {{ category.products_count ?? 0 | number }}
      <app-icon [icon]="icon" />
    </span>
  `,
  styles: `
    :host > :first-child {
      min-width: 0;
    }

    .name {
      font-size: 17px;
    }

    :host(.small) .name {
      font-size: 15px;
    }

    small {
      display: block;
      white-space: pre-line;
    }

    :host(.last) {
      border-bottom: 0;
    }
  `,
  host: { class: 'row', '[class.last]': 'last()', '[class.small]': 'small()' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ProductCategoryItem {
  protected readonly icon = chevronForward;

  readonly productCategory = input.required<ProductCategory>();
  readonly shopId = input<Id>('');
  readonly last = input(false);
  readonly small = input(false);
}
