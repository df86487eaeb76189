import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';

import { FormSection } from '../fields/form-section';
import { SelectField } from '../fields/select-field';
import { SwitchField } from '../fields/switch-field';
import { TextField } from '../fields/text-field';
import { DateField } from './date-field';
import { HoursSection } from './hours-section';
import { weeklyHolidayOptions, weeklyHolidayWeeksOptions } from './shop-choices';
import { ShopEditor } from './shop-editor';
import { ShopLists } from './shop-lists';

/** When and how the shop takes orders. */
@Component({
  selector: 'app-sale-segment',
  imports: [DateField, FormSection, HoursSection, SelectField, SwitchField, TextField, TranslatePipe],
  templateUrl: './sale-segment.html',
  styleUrl: './sale-segment.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SaleSegment {
  protected readonly editor = inject(ShopEditor);
  private readonly lists = inject(ShopLists);
  protected readonly weekdays = weeklyHolidayOptions;
  protected readonly weeks = weeklyHolidayWeeksOptions;

  protected readonly parts = computed(() => [{ value: 'base', label: '기본' }, ...this.lists.shopTrxOptions()]);

  /** Names the switch for orders after the first way in which the shop hands them over. */
  protected readonly ordersLabel = computed(() => {
    const { is_delivery, can_reservation, can_packing } = this.editor.value()!;
    if (is_delivery) return '배달영업중';
    if (can_reservation) return '예약영업중';
    return can_packing ? '포장영업중' : ' - ';
  });
}
