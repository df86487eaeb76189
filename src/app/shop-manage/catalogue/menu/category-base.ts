import { ChangeDetectionStrategy, Component, computed, input, output } from '@angular/core';
import { RouterLink } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';

import { Product, ProductCategory } from '@/core/records/product';
import { Form } from '@/shared/forms/form';
import { CardList } from '@/shared/lists/card-list';
import { PagedList } from '@/shared/once/paged-list';

import { followed } from '../fields/followed';
import { FormSection } from '../fields/form-section';
import { SwitchField } from '../fields/switch-field';
import { TextField } from '../fields/text-field';
import { TimeField } from '../fields/time-field';
import { ProductSaveItem } from './product-save-item';

/** A category's own fields; a stored one also has hours and dishes. */
@Component({
  selector: 'app-category-base',
  imports: [CardList, FormSection, ProductSaveItem, RouterLink, SwitchField, TextField, TimeField, TranslatePipe],
  template: `
    @let fields = form().controls;
    @let id = category().id;
    <app-form-section>
      <app-text-field
        [control]="fields.name"
        label="이름|항목"
        placeholder="카테고리 이름"
        note="다른 언어는 “언어”에서 바꿀 수 있습니다"
        [korean]="true"
        [needed]="true"
        [limit]="50"
      />
      <app-text-field [control]="fields.desc" label="설명" [korean]="true" [limit]="50" />
      <app-text-field [control]="fields.sort" label="정렬순서" kind="digits" placeholder="숫자 작은게 위로" />
      <div class="card">
        @if (id) {
          <app-switch-field [control]="fields.is_limit_time" label="판매시간제한" />
          @if (isLimited()) {
            <app-time-field [control]="fields.sales_time_start_local" label="판매시작시간" />
            <app-time-field [control]="fields.sales_time_end_local" label="판매종료시간" />
          }
        }
        <app-switch-field [control]="fields.is_hidden" label="숨김여부" />
      </div>
    </app-form-section>
    @if (id) {
      <a
        class="button wide"
        [routerLink]="['/shop-manage/shops', category().shop_id, 'products', 'new', 'category', id]"
      >
        {{ '메뉴등록' | translate }}
      </a>
      <app-card-list [rows]="products().rows()" [columns]="3">
        <ng-template let-product>
          <app-product-save-item
            [product]="product"
            [isManager]="isManager()"
            (ProductDeleteConfirm)="ProductDeleteConfirm.emit($event)"
          />
        </ng-template>
      </app-card-list>
    }
  `,
  styles: `
    :host {
      display: grid;
      grid-template-columns: minmax(0, 1fr);
      gap: var(--space-6);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CategoryBase {
  readonly form = input.required<ReturnType<Form['productCategoryNewForm']>>();
  readonly category = input.required<Partial<ProductCategory>>();
  readonly products = input.required<PagedList<Product>>();
  readonly isManager = input(false);
  readonly ProductDeleteConfirm = output<Product>();

  private readonly limited = followed(computed(() => this.form().controls.is_limit_time));
  protected readonly isLimited = computed(() => !!this.limited().value);
}
