import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';

import { Choice } from '../fields/choice';
import { FormSection } from '../fields/form-section';
import { SelectField } from '../fields/select-field';
import { SwitchField } from '../fields/switch-field';
import { TextField } from '../fields/text-field';
import { ShopEditor } from './shop-editor';
import { ShopLists } from './shop-lists';

/** What the shop gives its customers: points, a discount, a free dish. */
@Component({
  selector: 'app-promotion-segment',
  imports: [FormSection, SelectField, SwitchField, TextField],
  template: `
    @let fields = editor.shopForm()!.controls;
    @let currency = editor.value()!.currency ?? '';
    <div class="column">
      <app-form-section>
        <app-text-field
          [control]="fields.save_point_percent"
          label="리뷰적립포인트"
          placeholder="퍼센트"
          kind="decimal"
          unit="%"
          [limit]="13"
          hint="주문 리뷰작성 시 주문한 금액의 적립 퍼센트만큼 포인트를 적립해드리는 이벤트입니다.비즈머니가 없으면 0.1프로 이상 설정할 수 없습니다"
        />
      </app-form-section>
      <app-form-section>
        <div class="card">
          <app-switch-field
            [control]="fields.is_discount"
            label="요금할인이벤트"
            hint="설정한 금액 이상 주문 시 요금 할인 퍼센트만큼 할인해드리는 이벤트입니다"
          />
        </div>
        <app-text-field
          [control]="fields.discount"
          label="요금할인 퍼센트"
          placeholder="퍼센트"
          kind="digits"
          unit="%"
          [limit]="13"
        />
        <app-text-field
          [control]="fields.discount_limit"
          label="할인 이벤트 주문금액"
          placeholder="금액"
          kind="digits"
          [unit]="currency"
          [limit]="13"
        />
      </app-form-section>
    </div>
    <div class="column">
      <app-form-section>
        <div class="card">
          <app-switch-field
            [control]="fields.is_service_product"
            label="서비스 메뉴 이벤트"
            hint="설정한 금액 이상 주문 시 서비스 메뉴를 제공하는 이벤트입니다"
          />
        </div>
        <app-select-field [control]="fields.service_product_id" label="서비스 메뉴" [options]="dishes()" />
        <app-text-field
          [control]="fields.service_product_limit"
          label="서비스 주문금액"
          placeholder="금액"
          kind="digits"
          [unit]="currency"
          [limit]="13"
        />
      </app-form-section>
      <app-form-section>
        <div class="card">
          <app-switch-field
            [control]="fields.is_review_service"
            label="리뷰약속서비스"
            hint="고객님이 주문 시 리뷰 약속 항목을 체크할 수 있으며 미리 특정 메뉴를 서비스로 먼저 드리고 리뷰를 독려하는 이벤트입니다"
          />
        </div>
        <app-select-field
          [control]="fields.review_service_product_id"
          label="리뷰약속 서비스 메뉴"
          [options]="dishes()"
        />
      </app-form-section>
    </div>
  `,
  styleUrl: '../fields/form-columns.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PromotionSegment {
  protected readonly editor = inject(ShopEditor);
  private readonly lists = inject(ShopLists);
  protected readonly dishes = computed(() =>
    this.lists.products().map(({ id, name }): Choice => ({ value: id!, text: name })),
  );
}
