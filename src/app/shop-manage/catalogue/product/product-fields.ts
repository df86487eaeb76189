import { Validators } from '@angular/forms';

import { Id, TranslationRow } from '@/core/records/common';
import { ProductOptionSet } from '@/core/records/product';
import { amount, digits, field, flag, id, list, price, text } from '@/shared/forms/form-fields';
import { FormValidators } from '@/shared/forms/form-validators';
import { Pattern } from '@/shared/forms/pattern';
import { UploadFile } from '@/shared/upload/upload-file';

const { maxLength, pattern, required } = Validators;
const patterns = new Pattern();

export const untranslated = (column: string): TranslationRow => ({ column, vi: '', en: '', ja: '', zh: '', th: '' });

const place = () => field<number | string | null>(1, [digits]);
const words = (...rules: Parameters<typeof text>) => field<string | null>(null, rules);

/** All fields of the dish editor, in the order in which errors are shown. Nothing else is stored. */
export const productFields = {
  shop_id: id(required),
  category_id: id(required),
  name: text(...FormValidators.nameValidators(50)),
  price: field<number | string | null>(null, FormValidators.priceValidators(patterns.price()), {
    // A dish that is free may come without one.
    read: (value) => (value as number | undefined) ?? 0,
  }),
  tags: text(maxLength(50)),
  is_display: flag(true),
  menu_id: field<Id>(''),
  // A scanned number may be longer than what can be typed.
  sku: field<string | null>(null, [], { rules: [maxLength(50)] }),
  is_stock: flag(),
  stock: field<number | string | null>(0, [digits], {
    // A dish that is sold out may come without one.
    read: (value = 0) => value as number | null,
  }),
  sort: place(),
  description: text(maxLength(500)),
  is_drink: flag(),
  is_side: flag(),
  discount_except: flag(),
  discount: field<number | string | null>(0, [pattern(patterns.percent())]),
  is_main: flag(),
  main_sort: place(),
  files: list<UploadFile>(),
  option_sets: list<ProductOptionSet>(),
  translations: list(...['name', 'tags', 'description'].map(untranslated)),
  is_delete: flag(),
  is_option_discount: flag(true),
  discount_value: amount(price),
  is_hidden: flag(),
  size_desc: words(),
  make_company: words(),
  unit: words(),
};
