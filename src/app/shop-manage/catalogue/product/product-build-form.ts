import { Injectable } from '@angular/core';

import { putBack } from '@/core/records/lists';
import { Product } from '@/core/records/product';
import { emptyForm, filledForm } from '@/shared/forms/form';

import { numberOf } from '../fields/number-of';
import { productFields } from './product-fields';

export type ProductForm = ReturnType<ProductBuildForm['buildProductNewForm']>;
export type ProductField = keyof ProductForm['controls'];

/** The form of the dish editor. */
@Injectable({ providedIn: 'root' })
export class ProductBuildForm {
  buildProductNewForm() {
    return emptyForm(productFields);
  }

  /** The form holds the record's own lists, and what is edited in them changes in place. */
  buildProductEditForm(product: Product) {
    for (const set of product.option_sets ?? []) putBack(['options'], set);
    return filledForm(productFields, product);
  }
}

const numbers = ['stock', 'sort', 'discount', 'main_sort', 'discount_value'] as const;

/** The form's values as the backend takes them. */
export function bodyOf(value: ReturnType<ProductForm['getRawValue']>) {
  return { ...value, ...Object.fromEntries(numbers.map((name) => [name, numberOf(value[name])])) };
}
