import { FormControl, Validators } from '@angular/forms';

import { ProductOption, ProductOptionSet } from '@/core/records/product';

import { price } from '@/shared/forms/form-fields';

import { controlOf } from '../fields/control-of';
import { numberOf } from '../fields/number-of';

const needed = [Validators.required];
/** Decimals and 0 are allowed, to go between two others or before the first. */
const place = [price];

/** The fields of a group of options, and below those of one option. */
export const setControls = (set: ProductOptionSet) => ({
  name: controlOf(set, 'name', needed),
  type: controlOf(set, 'type', needed),
  sort: controlOf(set, 'sort', place, numberOf),
});

export const optionControls = (option: ProductOption) => ({
  name: controlOf(option, 'name', needed),
  price: controlOf(option, 'price', [price], numberOf),
  disabled: controlOf(option, 'disabled'),
  sort: controlOf(option, 'sort', place, numberOf),
});

/** Marks all fields, so that they show what is missing. Returns whether all are valid. */
export function checkOptions(optionSets: ProductOptionSet[]): boolean {
  const controls: FormControl[] = optionSets.flatMap((set) => [
    ...Object.values(setControls(set)),
    ...set.options.flatMap((option) => Object.values(optionControls(option))),
  ]);
  for (const control of controls) {
    control.markAsTouched();
    control.markAsDirty();
  }
  return controls.every(({ valid }) => valid);
}
