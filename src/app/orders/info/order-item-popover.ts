import { DecimalPipe } from '@angular/common';
import { ChangeDetectionStrategy, Component, computed, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';

import { MycurrencyPipe } from '@/core/format/mycurrency';
import { OrderItem } from '@/core/records/order';

const languages = { en: '영어', vi: '베트남어', ja: '일본어', zh: '중국어', th: '태국어' } as const;

/** One line of an order, and what the dish is called in other languages. */
@Component({
  selector: 'app-order-item-popover',
  imports: [DecimalPipe, MycurrencyPipe, TranslatePipe],
  template: `
    @let product = item().product;
    <header>
      <img [src]="product?.thumb_url || 'assets/images/no-image.png'" alt="" width="56" height="56" />
      <span>
        <strong>{{ product?.name }}</strong>
        @if (product?.sku) {
          <small>{{ product?.sku }}</small>
        }
        <span>{{ product?.price | mycurrency: product?.currency }}</span>
      </span>
    </header>
    <dl>
      <div>
        <dt>{{ '주문수량' | translate }}</dt>
        <dd class="strong">{{ item().qty | number }}</dd>
      </div>
      @for (option of item().options; track $index) {
        <div class="option">
          <dt>{{ option.name }}</dt>
          <dd>+{{ option.price ?? 0 | mycurrency: product?.currency }}</dd>
        </div>
      }
      @for (name of names(); track name.language) {
        <div>
          <dt>{{ name.language | translate }}</dt>
          <dd>{{ name.text }}</dd>
        </div>
      }
    </dl>
  `,
  styleUrl: './info-card.scss',
  styles: `
    :host {
      padding: var(--space-4);
    }

    header {
      display: flex;
      align-items: center;
      gap: var(--space-3);
      margin-bottom: var(--space-4);

      > span {
        display: grid;
        min-width: 0;
        overflow-wrap: anywhere;
      }
    }

    img {
      flex: none;
      border-radius: var(--radius-input);
      object-fit: cover;
    }

    dl {
      gap: 0;
    }

    dl > div {
      padding-block: var(--space-2);

      + div {
        border-top: 1px solid var(--line);
      }
    }

    .option {
      dt {
        overflow-wrap: anywhere;
      }

      dd {
        flex: none;
      }
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class OrderItemPopover {
  readonly item = input.required<OrderItem>();

  protected readonly names = computed(() =>
    (this.item().product?.product_translations ?? [])
      .filter(({ column }) => column === 'name')
      .flatMap((row) =>
        (Object.keys(languages) as (keyof typeof languages)[])
          .filter((locale) => row[locale])
          .map((locale) => ({ language: languages[locale], text: row[locale] })),
      ),
  );
}
