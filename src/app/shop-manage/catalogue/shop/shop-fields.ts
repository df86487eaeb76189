import { Validators } from '@angular/forms';

import { localIso } from '@/core/format/local-iso';
import { Id, RecordFile } from '@/core/records/common';
import { Field, amount, digits, field, flag, id, list, price, text } from '@/shared/forms/form-fields';
import { FormValidators } from '@/shared/forms/form-validators';
import { Pattern } from '@/shared/forms/pattern';

const { max, maxLength, pattern, required } = Validators;
const patterns = new Pattern();
const percent = pattern(patterns.percent());
const position = [required, pattern(patterns.decimal())];

/** Several codes, which the record keeps as one text with commas. */
const codes = () =>
  field<string[]>([], [], { read: (value) => (typeof value === 'string' && value ? value.split(',') : []) });

/** A date and time, which the record keeps as the clock on the wall shows it. */
const time = (start: string | null, ...rules: Field<string | null>['rules']) =>
  field(start, rules, { read: (value) => localIso(value as string | null) ?? '' });

/** A switch that is on while the record's flag is off. */
const opposite = (flagName: string) => field(true, [], { read: (_, record) => !record[flagName] });

/** Empty until saving fills it from its `_static` field. */
const filledLater = () => field('', [], { read: () => '' });

/**
 * All fields of the editor, in the order in which errors are shown. Many aren't on the screen: they go back to the
 * backend as they came.
 */
export const shopFields = {
  user_id: id(),
  manager_user_id: id(),
  is_order_fee: flag(),
  closed_delivery: flag(),
  is_approve: flag(),
  disabled_watch: flag(true),
  radius: field(7, [required, digits, max(50)]),
  level: field(0, [digits, max(4)]),
  hygiene: codes(),
  partner_end_at_static: time(null),
  new_end_at_static: time(null),
  is_card: flag(),
  delivery_time: field<number | string>('', [digits]),
  fixed_delivery_time: flag(),
  agency_id: id(),
  is_discounted_fee: flag(),
  nationality: text(),
  can_pickup: flag(),
  can_reservation: flag(),
  can_packing: flag(),
  reply_time: amount(),
  packing_discount_price: field(0, [price]),
  disabled_modify_owner: flag(),
  name: text(...FormValidators.nameValidators(50)),
  tags: text(maxLength(50)),
  shop_category_id: id(required),
  country: text(required),
  city: text(required),
  street: text(),
  industry: field('food', [required]),
  timezone: text(required),
  currency: text(required),
  lat: field<number | string>('', position),
  lng: field<number | string>('', position),
  address: text(required),
  calling_code: text(required, digits),
  telephone: text(required, digits),
  lang: codes(),
  kakaotalk_id: text(),
  movie_url: text(pattern(patterns.youtube())),
  blog_url: text(pattern(patterns.url())),
  is_display: flag(true),
  is_delivery: flag(true),
  toggle_holiday: opposite('holiday'),
  toggle_disabled_delivery: opposite('disabled_delivery'),
  sales_time_start_static: time('2020-01-01 11:00:00', required),
  sales_time_end_static: time('2020-01-01 19:00:00', required),
  delivery_time_start_static: time('2020-01-01 11:00:00'),
  delivery_time_end_static: time('2020-01-01 19:00:00'),
  break_time_start_static: time('2020-01-01 00:00:00'),
  break_time_end_static: time('2020-01-01 00:00:00'),
  holiday_start_static: time(null),
  holiday_end_static: time(null),
  holiday_start: filledLater(),
  holiday_end: filledLater(),
  holiday_dates: field<unknown[] | ''>([], [], {
    read: (_, { holiday_start_static: start, holiday_end_static: end }) => (start && end ? [start, end] : ''),
  }),
  weekly_holiday: codes(),
  weekly_holiday_weeks: codes(),
  ship_price: field(0, [price]),
  limit_price: field(0, [price]),
  is_distance_limit_price: flag(),
  add_delivery_duration_minute: field<number | string>('', [digits]),
  add_delivery_distance: field<number | string>('', [digits]),
  each_distance: field<number | string>('', [digits]),
  each_distance_price: field<number | string>('', [price]),
  min_ship_price: field<number | string>('', [price]),
  max_ship_price: field<number | string>('', [price]),
  toggle_disabled_reservation: opposite('disabled_reservation'),
  toggle_disabled_chat: opposite('disabled_chat'),
  disabled_other_discount: field<boolean | string>(''),
  is_recent: flag(),
  is_event_notification: flag(true),
  is_sale_question: flag(),
  is_master_noti: flag(),
  order_possible_cnt: amount(digits),
  is_require_location: flag(),
  delivery_type: field('app'),
  cooking_minute: amount(digits),
  bank_account: text(),
  korea_bank_account: text(),
  gcash_account: text(),
  payment_methods: codes(),
  is_point: flag(true),
  save_point_percent: field(0.1, [percent]),
  is_review_service: flag(),
  review_service_product_id: field<Id>(''),
  is_discount: flag(),
  discount: field<number | string>('', [percent]),
  discount_limit: field<number | string>('', [digits]),
  is_service_product: flag(),
  service_product_id: field<Id>(''),
  service_product_limit: field<number | string>('', [digits]),
  description: text(maxLength(1000)),
  menu_description: text(maxLength(1000)),
  files: list<RecordFile>(),
};
