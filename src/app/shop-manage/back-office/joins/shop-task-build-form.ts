import { Injectable, inject } from '@angular/core';
import { AbstractControl, FormControl, FormGroup, ValidatorFn, Validators } from '@angular/forms';

import { Id } from '@/core/records/common';
import { Pattern } from '@/shared/forms/pattern';

/** What goes to the backend; the page shows some of it, and hands the rest back as it came. */
export interface ShopTask {
  task_shop_name?: string | null;
  task_shop_address?: string | null;
  task_shop_calling_code?: string | null;
  task_shop_telephone?: string | null;
  type?: string | null;
  channel?: string | null;
  /** How they came to know of the service. */
  inflow?: string | null;
  shop_id?: Id | null;
  is_counsel?: boolean | null;
  is_added_product?: boolean | null;
  is_education?: boolean | null;
  is_biz_money?: boolean | null;
  is_translate?: boolean | null;
  status?: string | null;
  note?: string | null;
  manager_user_id?: Id | null;
  onboard_user_id?: Id | null;
  have_offline?: boolean | null;
  lat?: number | string | null;
  lng?: number | string | null;
  /** The city's code. */
  city?: string | null;
  contact_messenger?: string | null;
  owner_country?: string | null;
  manager_country?: string | null;
}

type ShopTaskControls = { [K in keyof ShopTask]-?: FormControl<ShopTask[K]> };

const digits = '숫자로만 입력해 주세요';

@Injectable({ providedIn: 'root' })
export class ShopTaskBuildForm {
  private readonly number = inject(Pattern).number();

  buildShopTaskForm(task: ShopTask): FormGroup<ShopTaskControls> {
    // Boxed, or Angular would send null where the task has nothing.
    const control = <K extends keyof ShopTask>(name: K, ...rules: ValidatorFn[]) =>
      new FormControl<ShopTask[K]>({ value: task[name], disabled: false }, rules);
    // Fields of the backend alone: neither checked nor sent.
    const kept = <K extends keyof ShopTask>(name: K) =>
      new FormControl<ShopTask[K]>({ value: task[name] ?? null, disabled: true });
    // Also an empty field says that it needs digits.
    const isNumber = ({ value }: AbstractControl) =>
      value && this.number.test(String(value)) ? null : { refused: digits };

    return new FormGroup<ShopTaskControls>({
      task_shop_name: control('task_shop_name', Validators.required),
      task_shop_address: control('task_shop_address'),
      task_shop_calling_code: control('task_shop_calling_code', Validators.required, Validators.pattern(this.number)),
      task_shop_telephone: control('task_shop_telephone', isNumber),
      type: control('type'),
      channel: control('channel'),
      inflow: control('inflow'),
      shop_id: control('shop_id'),
      is_counsel: control('is_counsel'),
      is_added_product: control('is_added_product'),
      is_education: control('is_education'),
      is_biz_money: control('is_biz_money'),
      is_translate: control('is_translate'),
      status: control('status', Validators.required),
      note: control('note'),
      manager_user_id: kept('manager_user_id'),
      onboard_user_id: kept('onboard_user_id'),
      have_offline: control('have_offline'),
      lat: control('lat'),
      lng: control('lng'),
      city: control('city', Validators.required),
      contact_messenger: control('contact_messenger'),
      owner_country: control('owner_country'),
      manager_country: control('manager_country'),
    });
  }
}
