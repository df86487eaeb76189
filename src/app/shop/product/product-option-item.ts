import { ChangeDetectionStrategy, Component, computed, input, model } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';

import { MycurrencyPipe } from '@/core/format/mycurrency';
import { Id } from '@/core/records/common';
import { Product, ProductOption, ProductOptionSet } from '@/core/records/product';

import { Choice, orderedSets } from './chosen-options';

/** The options of a dish, to choose from. */
@Component({
  selector: 'app-product-option-item',
  imports: [MycurrencyPipe, TranslatePipe],
  template: `
    @for (set of sets(); track set.id) {
      <fieldset>
        <legend>
          {{ set.name }}
          @if (set.type === 'single') {
            <small>({{ '필수선택' | translate }})</small>
          }
        </legend>
        @for (option of set.options; track option.id) {
          <label class="row" [class.gone]="option.disabled">
            <input
              [type]="set.type === 'single' ? 'radio' : 'checkbox'"
              [name]="'set-' + set.id"
              [disabled]="!!option.disabled"
              [checked]="isChosen(set, option.id)"
              (change)="changeOptions(set, option)"
            />
            {{ option.name }}
            <span class="end">
              {{ option.discount_price || option.price || 0 | mycurrency: product().currency }}
              @if (option.discount_price) {
                <s>{{ option.price | mycurrency: product().currency }}</s>
              }
            </span>
          </label>
        }
      </fieldset>
    }
  `,
  styles: `
    fieldset {
      margin: 0;
      padding: 0;
      border: 0;
      border-top: var(--space-2) solid var(--ground);
      overflow-wrap: anywhere;
    }

    legend {
      float: left;
      width: 100%;
      padding: var(--space-4) var(--edge) var(--space-1);
      font-size: var(--text-l);
      font-weight: var(--weight-bold);
    }

    small {
      color: var(--brand);
    }

    .row {
      clear: both;
    }

    .end {
      flex: none;
    }

    .gone {
      color: var(--muted);
    }

    s {
      display: block;
      font-size: var(--text-s);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ProductOptionItem {
  readonly product = input.required<Product>();
  readonly choice = model.required<Choice>();
  protected readonly sets = computed(() => orderedSets(this.product()));

  protected isChosen(set: ProductOptionSet, id: Id | undefined): boolean {
    return !!this.choice().get(set)?.includes(id);
  }

  protected changeOptions(set: ProductOptionSet, { id }: ProductOption): void {
    const others = (this.choice().get(set) ?? []).filter((known) => known !== id);
    const isOn = this.isChosen(set, id);
    const ids = set.type === 'single' ? [id] : isOn ? others : [...others, id];
    this.choice.update((choice) => new Map(choice).set(set, ids));
  }
}
