import { Injectable } from '@angular/core';
import { FormArray, FormControl, FormGroup, Validators } from '@angular/forms';

import { localIso } from '@/core/format/local-iso';
import { Id, TranslationRow } from '@/core/records/common';
import { Shop, ShopSaleWeek } from '@/core/records/shop';
import { emptyForm, filledForm } from '@/shared/forms/form';

import { shopFields } from './shop-fields';

export type WeekType = NonNullable<ShopSaleWeek['type']>;
export type ShopForm = ReturnType<ShopBuildForm['buildShopNewForm']>;
export type WeekForm = ReturnType<ShopBuildForm['buildShopSaleWeekNewForm']>;

const { required } = Validators;
const midnight = localIso('2023-02-01 00:00:00')!;

/** The form of the shop editor. */
@Injectable({ providedIn: 'root' })
export class ShopBuildForm {
  buildShopNewForm() {
    const fields = emptyForm(shopFields);
    fields.patchValue({
      partner_end_at_static: localIso(new Date()),
      timezone: Intl.DateTimeFormat().resolvedOptions().timeZone,
    });
    fields.controls.save_point_percent.disable();
    return this.whole(fields, {
      translations: ['name', 'tags', 'description'].map((column) => ({
        column,
        vi: '',
        en: '',
        ja: '',
        zh: '',
        th: '',
      })),
    });
  }

  /** Only the operator's people change the category, and without biz money a shop can't promise points. */
  buildShopEditForm(shop: Shop, isManager = false) {
    const fields = filledForm(shopFields, shop);
    if (!isManager) fields.controls.shop_category_id.disable();
    if (!(Number(shop.point) > 0)) fields.controls.save_point_percent.disable();
    const form = this.whole(fields, shop);
    form.addControl('main_product_id', new FormControl(shop.main_product_id ?? null));
    return form;
  }

  buildShopSaleWeekEditForm(row: ShopSaleWeek) {
    const form = this.buildShopSaleWeekNewForm(row.type!);
    form.setValue({
      type: row.type!,
      day_week: row.day_week ?? null,
      start_time_static: localIso(row.start_time_static) ?? '',
      end_time_static: localIso(row.end_time_static) ?? '',
      timezone: row.timezone ?? '',
    });
    form.controls.timezone.addValidators(required);
    form.controls.timezone.updateValueAndValidity();
    return form;
  }

  buildShopSaleWeekNewForm(type: WeekType) {
    return new FormGroup({
      type: new FormControl<WeekType>(type, { nonNullable: true, validators: required }),
      day_week: new FormControl<number | null>(null, required),
      start_time_static: new FormControl(midnight, required),
      end_time_static: new FormControl(midnight, required),
      timezone: new FormControl(''),
    });
  }

  /** The lists inside the record. The rows of texts are edited in place, so the controls hold the very records. */
  private whole(fields: ReturnType<typeof emptyForm<typeof shopFields>>, shop: Partial<Shop>) {
    const weeks = (rows: ShopSaleWeek[] = []) => new FormArray(rows.map((row) => this.buildShopSaleWeekEditForm(row)));
    return new FormGroup<typeof fields.controls & ShopLists>({
      ...fields.controls,
      addition: new FormGroup({ trx_view_at: new FormControl(localIso(shop.addition?.trx_view_at) ?? null) }),
      translations: new FormArray((shop.translations ?? []).map((row) => new FormControl(row, { nonNullable: true }))),
      sale_time_weeks: weeks(shop.sale_time_weeks),
      delivery_time_weeks: weeks(shop.delivery_time_weeks),
      break_time_weeks: weeks(shop.break_time_weeks),
    });
  }
}

interface ShopLists {
  /** Only in the form of a stored shop. */
  main_product_id?: FormControl<Id | null>;
  addition: FormGroup<{ trx_view_at: FormControl<string | null> }>;
  translations: FormArray<FormControl<TranslationRow>>;
  sale_time_weeks: FormArray<WeekForm>;
  delivery_time_weeks: FormArray<WeekForm>;
  break_time_weeks: FormArray<WeekForm>;
}
