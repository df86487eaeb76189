import { ChangeDetectionStrategy, Component, inject } from '@angular/core';

import { FormSection } from '../fields/form-section';
import { LinkRow } from '../fields/link-row';
import { SelectField } from '../fields/select-field';
import { SwitchField } from '../fields/switch-field';
import { TextField } from '../fields/text-field';
import { ShopEditor } from './shop-editor';
import { ShopLists } from './shop-lists';

/** What only the operator's people set, and the shop's other pages. */
@Component({
  selector: 'app-manage-segment',
  imports: [FormSection, LinkRow, SelectField, SwitchField, TextField],
  template: `
    @let fields = editor.shopForm()!.controls;
    <app-form-section>
      <div class="card">
        <app-switch-field [control]="fields.is_approve" label="승인" />
        <app-switch-field [control]="fields.is_order_fee" label="주문수수료부과" />
        <app-switch-field [control]="fields.closed_delivery" label="채팅주문불가" />
        <app-switch-field [control]="fields.toggle_disabled_chat" label="채팅문의" />
        <app-switch-field [control]="fields.disabled_watch" label="주문모니터링" />
        <app-switch-field [control]="fields.is_card" label="카드결제" />
        <app-switch-field [control]="fields.is_distance_limit_price" label="거리별 최소 주문금액 제한" />
        <app-switch-field [control]="fields.fixed_delivery_time" label="평균배달시간고정" />
      </div>
      <app-text-field [control]="fields.delivery_time" label="평균배달시간(초)" [limit]="50" />
      <div class="card">
        <app-switch-field [control]="fields.is_discounted_fee" label="할인된금액 수수료부과" />
      </div>
      <app-select-field [control]="fields.nationality" label="상점 국적" [options]="lists.nationalityOptions()" />
    </app-form-section>
    <div class="card">
      <app-link-row label="메뉴관리" [to]="'/shop-manage/shops/' + editor.id + '/products'" />
      <app-link-row label="직원관리" [to]="'/shop-manage/shops/' + editor.id + '/shop-workers'" />
      <app-link-row label="리뷰관리" [to]="'/shops/' + editor.id + '/reviews'" />
      <app-link-row label="광고상품구매" to="/shop-manage/app-products" [query]="{ selected_shop_id: editor.id }" />
      <app-link-row label="충전요청내역" to="/shop-manage/request-points" [query]="{ filterShop: editor.id }" />
    </div>
  `,
  styleUrl: '../fields/form-columns.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ManageSegment {
  protected readonly editor = inject(ShopEditor);
  protected readonly lists = inject(ShopLists);
}
