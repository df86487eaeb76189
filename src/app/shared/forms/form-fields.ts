import { ValidatorFn, Validators } from '@angular/forms';

import { localIso } from '@/core/format/local-iso';
import { Id, TranslationRow } from '@/core/records/common';
import { AreaPoint } from '@/core/records/shop-area';

import { Pattern } from './pattern';

/** One control of a form. `edit` tells how it differs when the form is filled from a record. */
export interface Field<T> {
  start: T;
  rules: ValidatorFn[];
  edit: {
    disabled?: boolean;
    rules?: ValidatorFn[];
    /** From the record's value of that name, or from others beside it. */
    read?: (value: unknown, record: Record<string, unknown>) => T;
  };
}

export const field = <T>(start: T, rules: ValidatorFn[] = [], edit: Field<T>['edit'] = {}): Field<T> => ({
  start,
  rules,
  edit,
});

const { required, maxLength } = Validators;
const patterns = new Pattern();
export const digits = Validators.pattern(patterns.number());
export const price = Validators.pattern(patterns.price());

export const text = (...rules: ValidatorFn[]) => field('', rules);
export const amount = (...rules: ValidatorFn[]) => field<number | null>(null, rules);
export const flag = (start = false) => field(start);
export const id = (...rules: ValidatorFn[]) => field<Id>('', rules);
/** Editors write into the list itself, so there is one also where the record has none. */
export const list = <T>(...start: T[]) => field(start, [], { read: (value) => (value as T[] | undefined) ?? [] });

/** A moment as date-time inputs take it: local, to the minute. */
export const inputMinute = (date: unknown): string | null => localIso(date as string)?.slice(0, 16) ?? null;

export const userAddress = {
  name: text(required),
  lat: field<number | string>('', [required]),
  lng: field<number | string>('', [required]),
  address: text(required),
  short_address: text(),
  address_detail: text(),
  user_id: id(),
};

// Read-only once the request was sent.
const sent = { disabled: true, rules: [required] };

export const requestPoint = {
  category: field('', [], sent),
  shop_id: field<Id>('', [required], sent),
  user_id: field<Id>('', [], { disabled: true }),
  payment_method: field('', [required], sent),
  payment_currency: field('', [required], sent),
  payment_id: field<Id>('', [], { disabled: true }),
  payment_price: field<number | null>(null, [required, digits], { disabled: true, rules: [digits] }),
  shop_transaction_id: field<Id>('', [], { disabled: true }),
  status: field('', [], sent),
  note: field('', [required], sent),
  bank_account: text(),
  is_tax: flag(),
  tax_percent: field(0),
  ewt_percent: field(0),
  grand_total: field(0),
  credit_point: field(0),
};

const categoryHour = field<string | null>(null, [], {
  read: (date) => localIso(date as string) ?? '2020-01-01T00:00:00',
});

export const productCategory = {
  shop_id: id(required),
  name: text(required, maxLength(20)),
  desc: text(maxLength(50)),
  sort: field(0, [digits]),
  is_limit_time: flag(),
  sales_time_start_local: categoryHour,
  sales_time_end_local: categoryHour,
  is_delete: flag(),
  translations: list<TranslationRow>({ column: 'name', vi: '', en: '', ja: '', zh: '', th: '' }),
  is_hidden: flag(),
};

const couponDate = field<string | null>(null, [], { read: (date) => localIso(date as string) ?? '' });

export const coupon = {
  type: field('', [required], sent),
  name: text(required),
  currency: text(required),
  period_day: field<number | string>('', [digits]),
  price: amount(required, digits),
  qty: field<number | string>('', [digits]),
  shop_id: field<Id>('', [], { disabled: true }),
  code: text(),
  description: text(),
  is_display: flag(),
  limit_price: field<number | null>(null, [digits], { rules: [price] }),
  user_qty: amount(digits),
  en_name: field<string | null>(null),
  vi_name: field<string | null>(null),
  ja_name: field<string | null>(null),
  zh_name: field<string | null>(null),
  th_name: field<string | null>(null),
  display_start_at: couponDate,
  display_end_at: couponDate,
  use_type: field<'day' | 'period'>('day', [required]),
  use_start_at: couponDate,
  use_end_at: couponDate,
};

const areaHour = field<string | null>(null, [], { read: inputMinute });

export const shopArea = {
  id: field<Id>('', [], { rules: [required] }),
  name: text(required),
  shop_id: id(required),
  lat: amount(required),
  lng: amount(required),
  radius: field(2, [required, digits]),
  short_address: text(),
  ship_price: amount(price),
  add_delivery_distance: amount(digits),
  each_distance: amount(digits),
  each_distance_price: amount(price),
  min_ship_price: amount(price),
  max_ship_price: amount(price),
  limit_price: amount(price),
  limit_free_price: amount(price),
  shop_area_option_id: field<Id | null>(null),
  agency_area_id: field<Id | null>(null),
  is_display: flag(true),
  is_approve: flag(),
  is_default: flag(),
  delivery_type: field('app', [required]),
  path_array: field<AreaPoint[] | null>(null),
  is_door_to_door: flag(),
  no_door_price: amount(price),
  sales_time_start: areaHour,
  sales_time_end: areaHour,
};

export const shopAreaOption = {
  name: text(required),
  country_code: text(),
  city_code: text(),
  street_code: text(),
};
